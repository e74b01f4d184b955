export const en = {
  // the list
  AddAlarm: 'No timers yet. Add one, and the device does by itself what you want.',
  'alarm.changed': 'Somebody has changed this timer meanwhile. Open it again to see how it is now.',
  'alarm.gone': 'This timer is no longer there.',
  'alarm.allTimers': 'All timers',
  turnOnAllAlarm: 'Switch all on',
  turnOffAllAlarm: 'Switch all off',
  deleteAllAlarm: 'Delete all',
  'alarm.deleteChosen': 'Delete the chosen ones: %{num}',
  'alarm.onDate': 'On %{date}',
  'alarm.titleAlarmMonth': 'On day %{day} of each month',
  'alarm.endOfMonthTitle': 'On the last day of each month',

  // who keeps a timer
  'alarm.keeper': 'Who runs it',
  'alarm.keptByServer': 'The server, over the internet',
  'alarm.keptByGateway': 'The gateway, also without internet',
  'alarm.keptByClock': 'The device itself, also without internet',
  'alarm.warningAlarm': 'The server runs this timer: it needs the internet, at home too.',
  'alarm.onlyOnServer': 'Only the server can do this. Please let it run the timer.',
  alarmOfflineMax: 'The device has no room for another timer. Please delete one.',

  // the editor
  'alarm.addAlarm': 'New timer',
  'alarm.editAlarm': 'Edit the timer',
  'alarm.deleteAlarm': 'Delete the timer',
  'alarm.askDelete': 'It will no longer run.',
  'alarm.askDeleteSeveral': 'They will no longer run: %{num} timers.',
  'alarm.addAlarmSuccess': 'The timer is set.',
  'alarm.deleteAlarmSuccess': 'The timer is deleted.',
  'alarm.time': 'At a time',
  'alarm.sunrise': 'Sunrise',
  'alarm.sunset': 'Sunset',
  'alarm.timerRepeatMode': 'Repeat',
  'alarm.aDay': 'Once',
  'alarm.repeatWeekly': 'Every week',
  'alarm.repeatMonthly': 'Every month',
  'alarm.lastDayOfMonth': 'Last day of the month',
  'alarm.warningMonth': 'It does not run in months without a day %{day}.',
  weekEmpty: 'Please choose a day.',
  errorPastTime: 'This time has passed. Please choose a later one.',
  actionNull: 'Please choose what the device does.',
  'alarm.timePassed': 'The time has passed today',
  'alarm.timePassedHint': 'The timer runs for the first time on the next of its days.',

  // what a device does then
  'alarm.turnOn': 'Turn on',
  'alarm.turnOff': 'Turn off',
  alarmLock: 'Lock the buttons',
  alarmUnlock: 'Unlock the buttons',
  enableSensorLink: 'Follow its sensors',
  disableSensorLink: 'Ignore its sensors',
  lockDoor: 'Lock',
  unLockDoor: 'Unlock',
  openDoor: 'Open',
  'door.openPercentTimerText': 'Open part of the way',
  'buoy.autoPumpOn': 'Let the floats decide',
  'buoy.autoPumpOff': 'Stop following the floats',
  'alarm.bellsRing': 'Let the door bells ring',
  'alarm.bellsSilent': 'Silence the door bells',
  'DriverLed.lightTimer': 'Brightness %{b}%, warmth %{w}%',
  'DriverLed.brightTimer': 'Brightness %{b}%',
  'DriverLed.warmTimer': 'Warmth %{w}%',
  'alarm.followWalkers': 'Light up for whoever walks',
  'alarm.ignoreWalkers': 'Stay dark when somebody walks',

  // in a few minutes
  'alarm.quickTimer': 'Quick timer',
  'alarm.quickOn': 'Turns on at %{time}',
  'alarm.quickOff': 'Turns off at %{time}',
  'alarm.after': 'in',
  'alarm.minutes': 'minutes',

  // on and off in turn
  'timerLoop.listTimerLoop': 'On and off in turn',
  'timerLoop.none': 'The channel does not take turns yet. Say how long it is on, and how long off.',
  'timerLoop.turns': 'On %{on}, off %{off} (min:s)',
  timerTurnOnTime: 'On for (min:s)',
  timerTurnOffTime: 'Off for (min:s)',
  'timerLoop.modeRunForever': 'All the time',
  'timerLoop.modeRunLimit': 'At certain hours',
  'timerLoop.from': 'From',
  'timerLoop.until': 'Until',
  'timerLoop.askDelete': 'The channel will no longer take turns.',
  'timerLoop.errorTimeRun': 'Both times must be longer than 0.',
  'timerLoop.requireTimeEnd': 'The end must lie after the start.',
  'timerLoop.deviceOfflineCanNotDelete':
    'The device is offline and would go on taking turns. Please delete this when it is back.',
  hadPeriodicallyRepeat: 'The channel already takes turns all the time.',

  // doors
  'door.autoLockTitle': 'Lock and unlock each day',
  'door.autoLock': 'Locks itself at',
  'door.autoUnlock': 'Unlocks itself at',
  'door.askDeleteAutoLock': 'The door will no longer lock and unlock itself.',
  'alarm.timerIsAlwaysRunning': 'Every day',
  'door.askDeleteCloseWarning': 'Nobody will be warned any more when it is open.',
  'door.closeWarning': 'Warning when it is open',
  'door.warningCloseDoorDescription':
    'If the door is still open at this time of the day, your phone tells you.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  // protection against switching by mistake
  'switch.protection': 'Protection against mistakes',
  'switch.lock': 'Lock the buttons at the wall',
  'switch.ask': 'Ask before the app switches',
  'switch.lockAndAsk': 'Lock the buttons and ask',

  // going back by itself
  pressMode: 'Goes back by itself',
  pressModeBuoy: 'Pump stops by itself',
  'fanoem.autoClickModeFanOem': 'Fan stops by itself',
  messageClickModeNew:
    'The channel goes back %{time} (minutes:seconds) after it was switched. With 00:00 it stays as it is.',
  messageClickModeNewBuoy:
    'The pump stops %{time} (minutes:seconds) after it was switched on. With 00:00 it runs on.',
  'clickModeText.offAfter': 'Off again after %{time}',
  'clickModeText.onAfter': 'On again after %{time}',
  'clickModeText.hours': '%{hour} h',
  'clickModeText.minutes': '%{minute} min %{second} s',
  'clickModeText.seconds': '%{second} s',

  'switch.powerOn': 'When the power returns',
  keepStable: 'As before',
  'switch.timerLoop': 'Switch on and off in turn',

  // protection against electric shock
  'switch.shockState': 'Leakage current',
  'switch.noLeak': 'None',
  'switch.leaks': 'There is a leak. Do not touch the device!',
  'switch.shockAsked': 'The switch has checked it.',
  'switch.shockTest': 'Test the protection',
  'switch.shockTestHint': 'The switch cuts the power, as it would in an accident.',
  'switch.shockTested': 'The test runs.',
  textShowTurnDevice: 'Please switch the device on first.',
  'switch.shockProtection': 'Protection against electric shock',
  'switch.shockOn': 'The protection is on.',
  'switch.shockOff': 'The protection is off.',

  // links, clock
  'switch.stairSensors': 'Stair sensors',
  'switch.linkedSensors': '%{num} linked',
  'switch.bathroomMode': 'Bathroom mode',
  'WCRoom.notLink': 'Not linked',
  'switch.clock': 'Clock of the switch',
  'switch.checkingClock': 'Checking the clock...',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

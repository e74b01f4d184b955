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

  // light behind the buttons
  'settingLightSwt.settingColor': 'Colours of the buttons',
  'settingLightSwt.colorOn': 'While it is on',
  'settingLightSwt.colorOff': 'While it is off',
  'settingLightSwt.reset': 'Take the first colours again',
  'settingLightSwt.title': 'Brightness of the buttons',
  'settingLightSwt.timeDay': 'By day, from',
  'settingLightSwt.percentLightChanger': 'Brightness by day: %{percent}%',
  'settingLightSwt.timeDark': 'By night, from',
  'settingLightSwt.percentLightDark': 'Brightness by night: %{percent}%',
  'settingLightSwt.setColorAll': 'For all switches like this',
  'switch.address': 'Address',
  'switch.askModule': 'Ask the module over Bluetooth',

  // inputs
  'switch.inputAc': 'Follow the AC input',
  textSWInputSub: 'On while there is power at the input, else off',
  'switch.inputDcGreen': 'DC input, green',
  'switch.inputDcRed': 'DC input, red',
  'ATM.actionNone': 'Does nothing',

  // links, clock
  'switch.stairSensors': 'Stair sensors',
  'switch.linkedSensors': '%{num} linked',
  'switch.bathroomMode': 'Bathroom mode',
  'switch.clock': 'Clock of the switch',
  'switch.checkingClock': 'Checking the clock...',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

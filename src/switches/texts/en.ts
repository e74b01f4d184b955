export const en = {
  // protection against switching by mistake

  // going back by itself

  // protection against electric shock
  'switch.shockState': 'Leakage current',
  'switch.noLeak': 'None',
  'switch.notChecked': 'Not checked yet',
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

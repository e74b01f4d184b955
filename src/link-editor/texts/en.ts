export const en = {
  'link.add': 'New link',
  'link.edit': 'Change the link',
  'link.offer': 'Devices that work together',
  'link.offerHint': 'A switch moves a blind, several lamps act as one',
  'link.choose': 'Choose',
  selectTypeConnect: 'What works together?',
  connectStair: 'Switches that act as one',
  connectSwitchSensorMotion: 'A motion sensor lights lamps',
  connectSwitchRada: 'A radar switches heaters',
  connectSwitchBlind: 'A switch moves a blind',
  connectSwitchGate: 'A switch moves a gate',
  connectSwitchGateZov: 'A switch moves a wing gate',
  connectWsGateToGate: 'A wall control moves a gate',
  connectWsGateToGateZov: 'A wall control moves a wing gate',
  'RFcenter.linkButtonCollectionSwitchText': 'A radio button lights lamps',

  'link.blind': 'Blind',
  'link.gate': 'Gate',
  'link.wingGate': 'Wing gate',
  'link.motionSensor': 'Motion sensor',
  'link.radar': 'Radar',
  'link.radioButton': 'Radio button',
  'link.meter': 'Meter or breaker',
  'link.lamps': 'Lamps',
  'link.together': 'Act as one',
  'link.switches': 'Switches',
  'link.switch': 'Switch',
  'link.wholeSwitch': 'Switch with three buttons or more',
  'link.wallControl': 'Wall control',
  'link.byLight': 'Only when it is dark',
  'link.twoSwitches': 'Please choose at least two switches.',
  linkSwitchRadaOfflineText: 'Radars switch lamps, also without internet',
  'link.full': '“%{name}” has no room for another link.',
  'link.radars': 'Radars',
  'link.ofRadars': 'Radars and switches',
  maxSelectThreeDeviceRadaText: 'A link has three radars at most.',
  minDeviceSelect: 'Please choose the devices on both sides.',
  warningStairLanText: 'A gateway keeps this link. It can only join switches.',
  'ElMeter.dualMeterBalanceMode': 'Balance of two meters',
  'DriverLed.switchLink': 'Link with a wall switch',
  'DriverLed.failedLinkV3':
    'The lamps and the switch did not both agree. Please check that both are online and try again.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

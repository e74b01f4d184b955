export const en = {
  'fan.level': 'Level %{level}',
  'fan.settings': 'Settings of the fan',
  fanSpeed: 'Speed',
  fanWindModeText: 'Changing wind',
  'fan.new': 'Your new fan',
  fanIntroText:
    'You can set how fast each level is, and what the fan does when the power is back. Both stand in its settings.',
  'fan.powerOn': 'When the power is back',
  'fan.levels': 'Number of levels',
  setValueLevelFan: 'Speed of the levels',
  validFanPercentText: 'Please enter whole numbers from 1 to 100.',
  percentGrowUpText: 'Each level must be at least as fast as the one before.',
  'fan.beep': 'Beep',
  'fan.charge': 'Battery %{percent}%',
  'fan.battery': 'Battery',
  charging: 'charging',
  notCharging: 'not charging',
  chargingComplete: 'Full',
  'fan.lowBattery': 'low',
  'fanoem.turnOffTimer': 'Stops by itself',
  'fanoem.FreshAir': 'Fresh air',
  'fanoem.smartMode': 'By warmth',
  'fan.swing': 'Swing',
  'fanoem.swingOn': 'Swings',
  'fanoem.swingOff': 'Does not swing',
  'fanoem.turnOnFirst': 'Please switch the fan on first.',
  'fanoem.chooseFanLampLevel': 'Lamp of the fan',
  'fan.lampLevel': 'Lamp %{level}',
  'fan.lampOff': 'Lamp off',
  'fan.smartMode': 'Speed by temperature',
  'fan.fromDegrees': 'from %{degrees}°C level %{level}',
  'fan.notSet': 'Not set',
  'fan.smartHint':
    'From these temperatures of the room on the fan runs at its levels. Below the first one it stands still.',
  'fan.degreesOfLevel': 'Level %{level} from (°C)',
  'fanoem.notNumberText': 'Please enter whole degrees.',
  'fanoem.preTempAboveNextTemp': 'A higher level must not begin at a lower temperature.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

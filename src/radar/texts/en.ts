export const en = {
  // presence radars
  'rada.presence': 'Presence',
  'rada.hasPerson': 'Somebody is there',
  'rada.nobody': 'Nobody is there',
  'rada.environmentNotTaken': 'Not measured yet',
  'rada.environmentTaken': 'Measured',
  'rada.SelectSensitivity': 'Sensitivity',
  lessSensitive: 'Low',
  normal: 'Normal',
  verySensitive: 'High',
  'rada.SetScanRange': 'Range',
  'rada.rangeVeryLarge': 'Very far',
  'rada.rangeLarge': 'Far',
  'rada.rangeMedium': 'Medium',
  'rada.rangeMinimal': 'Near',
  'rada.seconds': '%{count} s',
  'rada.place': 'Where it hangs',
  'rada.altitudeRada': 'On the wall',
  'rada.ceilingRada': 'On the ceiling',
  'rada.role': 'Relay as a switch',
  'rada.roleHint': 'It stands among your devices, and the sensor leaves it alone',
  'rada.runFollowSensor': 'Output follows the sensor',
  'rada.notRunFollowSensor': 'Output leaves the sensor alone',

  // measuring the empty room
  'rada.environmentSample': 'Measure the empty room',
  'rada.step1Title': 'Please leave the room',
  'rada.step1Description':
    'For two minutes nobody, and no animal, should be in front of “%{nameDevice}”. Switch fans off too.',
  'rada.SamplingStatus': 'Start',
  'rada.Status': 'Measuring...',
  'rada.Instructions': 'Please stay outside until it is done.',
  'rada.Error': 'No answer yet',
  'rada.errorHint': '“%{nameDevice}” should be done by now. Please try again.',
  'rada.SamplingProcessEnd': 'The room has been measured',
  'rada.doneHint': '“%{nameDevice}” now sees when somebody comes.',
  'rada.getEnvironmentSampleFailed': 'The room could not be measured. Please try again.',

  // what a radar measures
  'rada.levels': 'What the sensor measures',
  'rada.viewChart': 'Watch',
  'rada.stopChart': 'Stop watching',
  'rada.movement': 'Movement',
  'rada.envStatic': 'Standing still',
  'rada.current': 'Now',
  'rada.set': 'Counts as a person',
  'rada.setLevels': 'From which levels on it sees people',
  'rada.setLevelsHint': 'Nine whole numbers, the nearest zone first, with commas between them.',
  'rada.levelsWrong': 'Please enter whole numbers with commas between them.',
  'rada.setEnvSuccess': 'The sensor has taken the new levels.',
  'rada.decision': 'Last decision',
  'rada.reason': 'Reason',
  'rada.movementNow': 'Movement then',
  'rada.movementSet': 'Movement that counts',
  'rada.staticNow': 'Standing still then',
  'rada.staticSet': 'Standing still that counts',
  'rada.light': 'Light',
  'rada.address': 'Address of the radar part',
  'rada.copied': 'Copied: %{text}',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

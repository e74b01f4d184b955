export const en = {
  'lighting.gone': 'This device is no longer in the house.',
  'lighting.useBluetooth': 'Connect over Bluetooth',
  'lighting.endBluetooth': 'End the Bluetooth connection',
  'lighting.settings': 'Settings',

  // LED drivers
  'DriverLed.brightness': 'Brightness',
  'DriverLed.warmth': 'Warmth',
  'DriverLed.powerSource': 'Power supply',
  'DriverLed.listChildTitle': 'Lamps',
  'DriverLed.lampCount': 'Number of lamps: %{count}',

  // scenes
  'DriverLed.topicTitle': 'Light scenes',
  'DriverLed.allTopics': 'All light scenes',
  'DriverLed.groupNumber': 'Group %{number}',
  'DriverLed.groupCount': '%{count} groups',
  'scene.relax_evening': 'Relaxing evening',
  'scene.reading_night': 'Reading at night',
  'scene.family_dinner': 'Family dinner',
  'scene.watch_movie': 'Film evening',
  'scene.morning_wakeup': 'Waking up',
  'scene.focus_work': 'Focused work',
  'scene.team_meeting': 'Meeting',
  'scene.break_relax': 'Break',
  'scene.presentation': 'Presentation',
  'scene.morning_energy': 'Fresh morning',

  // another lamp leads the network
  'DriverLed.changeRootTimeout': 'The lamps did not answer. Please try again.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

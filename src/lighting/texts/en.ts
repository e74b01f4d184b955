export const en = {
  'lighting.gone': 'This device is no longer in the house.',
  'lighting.useBluetooth': 'Connect over Bluetooth',
  'lighting.endBluetooth': 'End the Bluetooth connection',
  'lighting.settings': 'Settings',
  fetchingData: 'Asking the lamps...',
  deviceDisconnected: 'The lamps are not connected.',

  // LED drivers
  'DriverLed.brightness': 'Brightness',
  'DriverLed.warmth': 'Warmth',
  'DriverLed.powerSource': 'Power supply',
  'DriverLed.listChildTitle': 'Lamps',
  'DriverLed.lampCount': 'Number of lamps: %{count}',
  'DriverLed.settingLedChild': 'Settings of the lamps',
  'DriverLed.ledRoot': 'Main lamp',
  'DriverLed.connectFail': 'The lamps did not answer. Please try again.',

  // scenes
  'DriverLed.topicTitle': 'Light scenes',
  'DriverLed.allTopics': 'All light scenes',
  'DriverLed.topicHint': 'The chosen ones stand on the screen of the lamps.',
  'DriverLed.topicEmpty': 'No light scenes yet',
  'DriverLed.topicOptions': 'Options of “%{name}”',
  'DriverLed.addTopic': 'New light scene',
  'DriverLed.editTopic': 'Edit the light scene',
  'DriverLed.deleteTopic': 'Delete the light scene',
  'DriverLed.confirmDelete': 'Do you want to delete this light scene?',
  'DriverLed.pleaseEnterTopicName': 'Please enter a name.',
  'DriverLed.setValueFail': 'Please set a brightness of at least 5%.',
  'DriverLed.forAll': 'One light for all lamps',
  'DriverLed.forGroups': 'A light for each group',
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

  // groups
  'DriverLed.groupManager': 'Groups of lamps',
  'DriverLed.groupNumber': 'Group %{number}',
  'DriverLed.groupCount': '%{count} groups',
  'DriverLed.hasDevice': 'Has lamps',
  'DriverLed.noDevice': 'no lamps',
  'DriverLed.selectDevice': 'Lamps of the group',
  'DriverLed.selectGroupDevice': 'Choose groups',
  'DriverLed.selectedGroups': '%{count} of %{max} groups chosen',
  'DriverLed.maxSelected': 'A scene can have no more groups.',
  'DriverLed.maxGroupsSelected': 'A scene can have at most %{count} groups.',
  'DriverLed.customGroup': 'Light of the group',
  'DriverLed.removeGroup': 'Take out “%{name}”',
  'DriverLed.notSet': 'Not in the scene',
  'DriverLed.brightnessAndWarmthTopic': 'Brightness %{brightness}%, warmth %{warmth}%',

  // another lamp leads the network
  'DriverLed.changeLedRoot': 'Change the main lamp',
  'DriverLed.selectNewRoot':
    'The main lamp connects all others to the Wi-Fi. Choose the one that does so from now on.',
  'DriverLed.alreadyRoot': 'This is the main lamp already.',
  'DriverLed.confirmChangeRoot': 'Change the main lamp?',
  'DriverLed.changeRootWarning':
    '“%{name}” takes the place of “%{nameRoot}”. The lamps cannot be controlled meanwhile.',
  'DriverLed.changingRoot': 'Changing the main lamp...',
  'DriverLed.changeRootTimeout': 'The main lamp could not be changed. Please try again.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  'scene.edit': 'Edit the scene',
  'automation.edit': 'Edit the automation',
  'timerScene.add': 'New timer',
  'timerScene.edit': 'Edit the timer',
  'editor.askDelete': 'Do you want to delete “%{name}”?',

  // steps
  'scene.steps': 'What happens',
  'scene.addStep': 'Add a step',
  'scene.addScene': 'Run scenes',
  'scene.runs': 'Runs',
  actionBlankText: 'Choose devices and what they do.',
  actionArrangement: 'Arrange the steps',
  addDelay: 'Wait',
  delay: 'Wait',
  'pause.inSeconds': 'Seconds',
  'pause.minutes': '%{minutes} min',
  'pause.seconds': '%{seconds} s',
  enterDelayWarning: 'Please enter 1 to %{most} seconds.',

  // why it cannot be saved
  'scene.noSteps': 'Please add a step.',
  onlyPauses: 'Please choose a device: waiting alone does nothing.',
  actionSelectNull: 'Please choose what each device does.',
  selectState: 'Choose what it reports',
  stateSelectNull: 'Please choose what each device reports.',
  removeDelayText: 'Please join pauses that follow each other.',
  'automation.neverTrue':
    'A device is never in two states at once. Please remove one of them, or choose “Any of it”.',
  'automation.onlyWindow': 'A period alone starts nothing. Please add what has to happen in it.',
  'automation.noticeEmpty': 'Please enter the text of the notification.',
  onlySelectDeviceLAN:
    'The gateway can do this only with its own devices, without waiting and without times.',
  'zel.maxLanConditionZelR6': 'A gateway cannot wait for two scene buttons at once.',
  warringNameCollectionLAN: 'This name is too long for the gateway.',
  alertCollectionLanWifi:
    'Some of these devices work without the internet. This automation will need it.',

  // conditions
  conditionCollection: 'When',
  conditionBlankText: 'Choose what has to happen.',
  'automation.addCondition': 'Add a condition',
  'automation.whenTime': 'At a time',
  'automation.onlyBetween': 'Only in a period of the day',
  'automation.everyDay': 'Every day',
  timePeriod: 'Only between',
  timeSelect: 'When',
  typeConditionText: 'When does it start?',
  typeAnd: 'All of it',
  typeOr: 'Any of it',
  exampleTypeAnd: 'The door opens, and it is evening',
  exampleTypeOr: 'The front door opens, or the back door',

  // notice, place, look
  pushNotify: 'Notification',
  'automation.tellPeople': 'Send a notification',
  'soundCollection.tone': 'Tone',
  'soundCollection.usual': 'The usual one',
  contentNotify: 'Text',
  'automation.keeper': 'Who runs it',
  'scene.icon': 'Icon',
  'scene.iconNumber': 'Icon %{number}',
  'scene.color': 'Colour',
  'scene.colorNumber': 'Colour %{number}',
  turnOffAllDeviceInRoom: '%{room} off',

  // choosing devices
  'picker.edit': 'Edit: %{text}',
  'picker.isThere': 'Already there: %{text}',
  'picker.nothing': 'No device of this house can do this.',
  'picker.sceneButton': 'Choose a scene button',
  'picker.car': 'Devices in the car',
  'picker.widget': 'Devices of the widget',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

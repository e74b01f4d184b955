export const en = {
  selectCollection: 'Choose scenes',
  noCollection: 'This house has no scenes yet.',
  activeCollectionSuccess: 'The scene is running.',
  activeCollectionFail: 'Not every device could be told what to do in this scene.',

  // what devices are told in scenes
  stopWhileCollapse: 'Stop, if it is closing',
  openWhileCollapse: 'Open, if it is closing',
  'scene.tone': 'Play tone %{number}',

  // what automations react to
  'state.stopped': 'Stopped',
  'state.locked': 'Locked',
  'state.unlocked': 'Unlocked',
  'state.broken': 'Out of order',
  'state.stuck': 'Blocked',
  'state.pressed': '“%{name}” pressed',
  'state.pressedOnce': 'Button %{number} pressed once',
  'state.pressedTwice': 'Button %{number} pressed twice',
  'state.heldDown': 'Button %{number} held down',
  'state.keyOnce': '“%{key}” pressed once',
  'state.keyTwice': '“%{key}” pressed twice',
  'state.keyHeld': '“%{key}” held down',
  'state.wingOpen': 'One wing open',
  'state.wingClosed': 'One wing closed',
  'state.walks': 'Somebody on the stairs',
  'state.motionDark': 'Motion in the dark',
  'state.motionLight': 'Motion in daylight',
  'state.noMotionDark': 'No motion in the dark',
  'state.noMotionLight': 'No motion in daylight',
  'state.openTooLong': 'Open for too long',
  'state.smoke': 'Smoke',
  'state.noSmoke': 'No smoke',
  'state.full': 'Tank full',
  'state.empty': 'Tank empty',
  'state.upperFull': 'Upper tank full',
  'state.lowerFull': 'Water in the lower tank',
  'state.upperEmpty': 'Upper tank empty',
  'state.lowerEmpty': 'Lower tank empty',
  'state.temperature': 'Temperature',
  'state.humidity': 'Humidity',
  'state.above': 'Above',
  'state.atLeast': 'At least',
  'state.below': 'Below',
  'state.atMost': 'At most',
  'state.exactly': 'Exactly',
  textInputGreen: '%{num} input green',
  textInputRed: '%{num} input red',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

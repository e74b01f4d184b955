export const en = {
  // the options of the home screen
  showAptomat: 'Electricity at the top',
  noAptomat: 'No breaker or meter chosen',
  temperature: 'Temperature',
  humidity: 'Humidity',
  currentLocation: 'Weather at your place',
  showDoorHome: 'Door at the top',
  noDoor: 'No door chosen',
  coverPhoto: 'Cover picture',
  configDeviceLan: 'Control without internet',
  'hsv2.connected': 'Connected to the gateway',

  // help
  support: 'Help',
  contactToAgent: 'Call your dealer',
  teachnicalSupport: 'Technical support',
  sendFeedbackToProducer: 'Tell us what you think',

  // the question for the rest of the profile
  'user.updateInfoTitle': 'Complete your profile',
  'user.updateInfoMessage': 'Tell us your birthday, so that we can wish you well on the day.',
  'user.updateInfoActionUpdate': 'Complete',

  // what stands in place of the rooms
  'home.noHouse': 'Welcome home',
  'home.noHouseHint': 'Add your house first. Then you can put your devices into its rooms.',
  'home.noDevices': 'It is quiet here',
  'home.noDevicesOfOwner': 'The owner of this house has added no devices yet.',
  'home.noDevicesHint': 'Add your first device, and switch it from here.',
  'home.addDevice': 'Add a device',
  'home.notLoaded': 'Your home could not be loaded',
  'home.lanMode': 'Controlling without internet',
  'home.leaveLanMode': 'Go back online',
  'home.connecting': 'Connecting to your home...',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

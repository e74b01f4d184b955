export const en = {
  // the first start
  'onboarding.remote': 'Your home in your hand',
  'onboarding.remoteDescription':
    'Switch lights, doors and appliances from the sofa or from the other side of the world.',
  'onboarding.timer': 'On time, every time',
  'onboarding.timerDescription':
    'Set a timer once. Your devices then turn on and off by themselves.',
  'onboarding.scene': 'One tap for the whole house',
  'onboarding.sceneDescription':
    'Good night, away from home, film evening: a scene sets all devices at once.',

  'permission.permission': 'Permissions',
  'permission.introduction':
    'Tap each line to allow it. You can change your mind in the phone’s settings at any time.',
  'permission.location': 'Location',
  'permission.bluetooth': 'Bluetooth',
  'permission.requestLocation': 'Allow your location',
  'permission.requestBluetooth': 'Allow Bluetooth',
  'permission.granted': 'allowed',
  'permission.notGranted': 'not allowed',
  'permission.locationDescription':
    'Allow your exact location in the settings. Without it the phone does not tell the app which Wi-Fi it is in, and new devices cannot be found.',
  'permission.bluetoothDescription':
    'Allow Bluetooth in the settings, so that the app finds and controls the devices near you.',

  // the menu
  menu: 'Menu',
  shareDeviceManager: 'Shared devices',
  shareMultipleDevices: 'Share several devices',
  groupFamily: 'Anti-theft groups',
  'RFcenter.groupRfTeam': 'RF hub groups',
  scanQRScreen: 'Receive a device by QR code',
  moveDevice: 'Move devices',
  changeWifi: 'Change the Wi-Fi of devices',
  updateStairSensors: 'Update stair sensors',
  'Premium.optimalElectricTitle': 'Save electricity',
  collectionWidgetScreen: 'Scene widget',
  howToUse: 'How-to guides',
  qrScanInfoDevice: 'Look up a device by QR code',
  feedback_support: 'Feedback and support',
  'rateApp.rateAppTitle': 'Rate the app',
  logout: 'Sign out',
  logoutMessage: 'Do you want to sign out? Your devices keep working.',

  // settings
  darkTheme: 'Appearance',
  system: 'As on this phone',
  lightMode: 'Light',
  darkMode: 'Dark',
  settingVibrate: 'Vibrate on commands',
  suggestAutomations: 'Favourite scenes on Home',
  titleShowMultipleCamera: 'Tab for several cameras',
  showWifiStrength: 'Wi-Fi strength on devices',
  showLunarDay: 'Lunar date on Home',

  // the country of a new account
  selectCountryTitle: 'Where do you live?',
  selectCountryText: 'Your country decides the language of the app and how we send you codes.',

  settingLanguage: 'Language of the app',

  // the profile
  profile: 'Profile',
  notEntered: 'Not entered yet',
  changeName: 'Change your name',
  changePassword: 'Change password',
  oldPass: 'Old password',
  passWordError: 'The new password and its repetition are not the same.',
  loginHistory: 'Sign-in history',
  changePicture: 'Change your picture',
  choosePicture: 'Choose a picture',
  takePicture: 'Take a photo',
  cameraNotAllowed: 'To take a photo, allow the camera in the phone’s settings.',
  sharedDemoAccount:
    'This is a demo account that everybody shares. Sign in with your own account to change it.',
  deleteAccount: 'Delete account',
  deleteAccountMessage:
    'Your account will be closed for good, and you will lose access to your houses and devices. This cannot be undone.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

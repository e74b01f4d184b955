export const en = {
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
  settingLanguage: 'Language of the app',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

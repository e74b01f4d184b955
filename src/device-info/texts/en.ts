export const en = {
  detailDevice: 'Device information',
  generalInformation: 'General information',
  deleteDevice: 'Delete the device',
  renameDevice: 'Rename the device',
  deviceName: 'Name of the device',
  selectIcon: 'Choose an icon',
  sharesub: 'People: %{num}',
  timer: 'Timers',
  timersub: '%{num} set',
  'buoy.functionOnlyRunWhenModeAuto':
    'While the floats decide, the pump takes no timers. Please switch its automatic mode off first.',
  shotcut: 'Add to the home screen',
  notifyDeviceOff: 'Tell me when it goes offline',

  // what has happened to it
  doorHistory: 'History',
  subDoorHistory: 'What has happened to it, and when',
  noDoorHistory: 'Nothing has happened yet.',

  // what is known of a device
  production: 'Made by',
  wifi: 'Wi-Fi',
  deviceIP: 'IP address',
  deviceTypeTitle: 'Sort of device',
  deviceId: 'Device ID',
  'infoDevice.activationDate': 'In use since',
  deviceNoActive: 'Not in use yet',
  timeCreate: 'Added on',
  'infoDevice.warrantyTime': 'Warranty',
  'extendedWarrantySetting.timeWarranty': '%{monthmain}, extended by %{monthextra} months',

  'infoDevice.owner': 'Owner',
  'infoDevice.ownerYou': 'You',
  'infoDevice.shared': 'Shared',
  'infoDevice.sharedEmpty': 'With nobody yet',
  'infoDevice.errorLoadData': 'The people who have this device could not be loaded.',
  'infoDevice.noWifi': 'Not in a Wi-Fi network',
  'infoDevice.changeIcon': 'Change the icon',
  'infoDevice.icon': 'Icon %{number}',
  'infoDevice.linkQr': 'Link a QR code',
  'infoDevice.noShortcut': 'The home screen of this phone takes no shortcuts.',
  'infoDevice.startBluetooth': 'Connect over Bluetooth',
  'infoDevice.endBluetooth': 'End the Bluetooth connection',

  // stair sensors
  linkSwitchText: 'Linked switches',
  'infoDevice.linkedSwitches': 'Devices: %{num}',
  descriptionGetInfoPv41: 'Walk past the sensor to wake it, and stay near it with the phone.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

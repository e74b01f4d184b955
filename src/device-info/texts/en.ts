export const en = {
  detailDevice: 'Device information',
  deviceSettings: 'Settings',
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
  notifyDeviceOff: 'Tell me when offline',

  // what has happened to it
  doorHistory: 'History',
  historyOf: 'History of %{name}',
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
  'switch.protection': 'Protection against mistakes',
  'switch.lock': 'Lock the buttons at the wall',
  'switch.ask': 'Ask before the app switches',
  'switch.lockAndAsk': 'Lock the buttons and ask',
  pressMode: 'Goes back by itself',
  pressModeBuoy: 'Pump stops by itself',
  'fanoem.autoClickModeFanOem': 'Fan stops by itself',
  messageClickModeNew:
    'The channel goes back %{time} (minutes:seconds) after it was switched. With 00:00 it stays as it is.',
  messageClickModeNewBuoy:
    'The pump stops %{time} (minutes:seconds) after it was switched on. With 00:00 it runs on.',
  'clickModeText.offAfter': 'Off again after %{time}',
  'clickModeText.onAfter': 'On again after %{time}',
  'clickModeText.hours': '%{hour} h',
  'clickModeText.minutes': '%{minute} min %{second} s',
  'clickModeText.seconds': '%{second} s',
  'switch.powerOn': 'When the power returns',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

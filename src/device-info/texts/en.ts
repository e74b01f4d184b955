export const en = {
  detailDevice: 'Device information',
  deleteDevice: 'Delete the device',
  renameDevice: 'Rename the device',
  deviceName: 'Name of the device',
  selectIcon: 'Choose an icon',
  'infoDevice.changeIcon': 'Change the icon',
  'infoDevice.icon': 'Icon %{number}',
  'infoDevice.owner': 'Owner',
  'infoDevice.ownerYou': 'You',
  'infoDevice.errorLoadData': 'The people who have this device could not be loaded.',
  sharesub: 'Shared with %{num}',
  notifyDeviceOff: 'Tell me when it goes offline',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

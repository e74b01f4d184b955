export const en = {
  noAdmin: 'You do not have permission to do this.',
  cannotControlTime: 'You cannot control this device at this time of day.',
  loginAnother: 'Your account was signed in on another phone.',
  deviceRemovedShare: '“%{nameDevice}” is no longer shared with you.',
  deviceSilent: '“%{nameDevice}” does not answer.',
  deviceUpdating: '“%{nameDevice}” is being updated. Please wait.',
  textConfirm: 'Do you want to switch this device?',
  confirmLinkControl: 'A link wants to control “%{nameDevice}”. Do you want to allow it?',
  noPermissionDeleteDevice: 'Only the owner of the house can delete this device.',
  updateSuccessText: 'Updated.',
  gateWayNull: 'The gateway of this device was not found.',
  selectedDeviceDisconnect: 'The chosen device is not connected.',
  optionPermissionRoleText: 'Chosen permissions',
  fullPermission: 'All permissions',
  basicPermission: 'Basic permissions',
  'config.errorDefault': 'Something went wrong during the set-up. Please try again.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

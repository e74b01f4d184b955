export const en = {
  noAdmin: 'You do not have permission to do this.',
  cannotControlTime: 'You cannot control this device at this time of day.',
  loginAnother: 'Your account was signed in on another phone.',
  deviceRemovedShare: '“%{nameDevice}” is no longer shared with you.',
  textConfirm: 'Do you really want to switch this device?',
  confirmLinkControl: 'A link wants to control “%{nameDevice}”. Do you want that?',
  noPermissionDeleteDevice: 'Only the owner of the house can remove this device.',
  lockNotReset:
    'The lock could not be reset. If you remove it now, you may not be able to add it again. Remove it anyway?',
  updateSuccessText: 'Updated',
  'DriverLed.notFoundSwitchDevice': 'The switch of this link was not found.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  'gate.txtRunningCmd': 'Press “%{name}”',
  'door.errorTimeout': 'It took too long. Please try again.',
  'door.errorMaximum': 'There is no room for another remote. Remove one first.',
  'door.errorNotFound': 'Nothing was found.',
  'door.errorFormatData': 'The door did not understand the command.',
  'door.errorNoPermission': 'The door refuses this.',
  'door.errorExisted': 'This remote has been added before.',
  errorShareMessage: 'Only the owner can share this device.',
  'entrance.settings': 'Settings',
  'entrance.useBluetooth': 'Connect over Bluetooth',
  'entrance.endBluetooth': 'Disconnect Bluetooth',
  'entrance.showCamera': 'Show the camera',
  'entrance.showPicture': 'Hide the camera',
  'door.lock': 'Lock',
  'door.unlock': 'Unlock',
  'door.openTo': 'Open to %{percent}%',
  'door.locked': 'locked',
  'door.stateOpen': 'Open',
  'door.stateClosed': 'Closed',
  'door.statePercent': '%{percent}% open',
  'door.stateUnknown': 'Its position is not known',
  txtWarningDoorPasswordNotExits:
    'This door has no password. Set one, so that nobody else opens it with your phone.',
  txtWarningSettingHeightDoor:
    'The height of this door was never measured: it cannot tell how far it is open.',
  'door.setupAutoLockDoor': 'Let the door lock itself at night.',
  'door.pinLow': 'The battery of a remote is low.',
  theRollingDoorIsLocked: 'Draw your pattern to go on.',
  txtErrorPasswordDoor: 'That is not right. Please try again.',
  biometricNotSupport: 'This phone cannot recognise you.',
  biometricCancel: 'You were not recognised. Draw your pattern.',
  'password.draw': 'Draw the pattern with your finger',
  'password.useBiometrics': 'Use fingerprint or face',
  'password.forgotten': 'Forgotten the pattern?',
  titleSetupPasswordScreen: 'Pattern of the door',
  txtRemovePasswordDoor: 'Remove the pattern',
  txtPaintPrevPasswordNew: 'Draw the pattern that you have now.',
  txtPaintPasswordNew: 'Draw a new pattern of at least three points.',
  txtPaintRePasswordNew: 'Draw it once more.',
  deletePasswordDoorSuccess: 'The pattern has been removed.',
  txtDonePasswordDoor: 'The pattern has been saved.',
  passDoorW4: 'Please enter your password.',
  descriptionForgotPasswordDoor:
    'Enter the password of your account. Then you can draw a new pattern.',
  textHolderPasswordAccount: 'Password of your account',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

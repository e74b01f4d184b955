export const en = {
  'gate.txtRunningCmd': 'Press “%{name}”',
  'door.errorTimeout': 'It took too long. Please try again.',
  'door.errorMaximum': 'There is no room for another remote. Remove one first.',
  'door.errorNotFound': 'Nothing was found.',
  'door.errorFormatData': 'The door did not understand the command.',
  'door.errorNoPermission': 'The door refuses this.',
  'door.errorExisted': 'This remote has been added before.',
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
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

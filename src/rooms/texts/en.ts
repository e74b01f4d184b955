export const en = {
  // a room
  turnOnAll: 'All on',
  turnOffAll: 'All off',
  pressAddDevice: 'Add devices to this room',
  emptyRoom: 'This room has no devices yet.',
  emptyDefaultRoom: 'Devices that are in no other room show up here.',
  roomGone: 'This room is no longer there.',
  cannotEditDefaultRoom: 'This room is always there and cannot be changed.',
  settingOptions: 'Room settings',
  addDevice: 'Add devices',
  'camera.takeACamera': 'Camera of the room',
  deleteRoom: 'Delete the room',
  notify_delete_room: 'Delete “%{roomName}”? Its devices stay in the house.',

  // changing it
  editRoom: 'Edit the room',
  removeDeviceRoom: 'Take devices out of the room',
  removeDevice: 'Take out %{name}',
  putDeviceBack: 'Put “%{name}” back',

  // putting things in order
  sortText: 'Hold and drag to arrange',

  // moving devices
  notOperateHome: 'Only the owner of the house can do this.',
  deviceLinkAtmWarning: 'This switch works with an electricity meter and has to stay with it.',
  addToRoom: 'Add to the room',
  noDeviceToAdd: 'All devices already have a room.',
  'motel.roomHasATMorElM': 'This room already has an electricity meter or a breaker.',
  'moveDeviceSheet.selectHouse': 'To which house?',
  'moveDeviceSheet.selectRoom': 'To which room?',
  'moveDeviceSheet.noHouse': 'You have no house of your own to move devices to.',
  'DriverLed.deviceInConfigLink':
    'A chosen device is linked to an LED driver. Please delete the link first.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  // houses
  houseManagement: 'Houses',
  noHouse: 'You have no house yet.',
  addNewHome: 'Add a house',
  changerInfoHouse: 'Edit the house',
  movingIn: 'Going to “%{name}”...',
  hindHouseName: 'Name of the house',
  hindHouseNameNew: 'For example: Garden street 12',
  hindHouseAddressNew: 'Street, town',
  nameHouseMaxText: 'The name can have at most 50 characters.',
  addressHouseMaxText: 'The address can have at most 80 characters.',
  'motel.defaultHouse': 'My home',
  'motel.motel': 'Rented rooms',
  'alarm.timezone': 'Time zone',
  'alarm.selectTimezone': 'Choose the time zone',
  titleSearchTimezone: 'Search for a place or an offset',
  region: 'Region',
  'infoDevice.ownerHouse': 'Owner',
  houseShareReceivedFrom: 'Shared by',
  'house.change': 'Go to another house',
  'house.options': 'Options of “%{name}”',
  'house.setDefault': 'Make it the default house',
  'house.share': 'Share the house',
  'house.handOver': 'Hand the house over',
  'house.delete': 'Delete the house',
  'house.deleteQuestion':
    'Delete “%{name}” with its rooms, devices and scenes? This cannot be undone.',
  'house.hasLocks': 'Please delete the smart locks of this house first.',
  'house.leave': 'Leave the house',
  'house.leaveQuestion':
    'Leave “%{name}”? You will no longer see its devices until it is shared with you again.',

  // handing a house over
  changerPermission: 'Change of owner',
  acceptOwnership: 'Take over the house',
  rejectOwnership: 'Refuse the house',
  cancelOwnership: 'Keep the house',
  'house.offeredBy': '%{user} offers you “%{name}” with its rooms and devices.',
  'house.offeredTo': 'You have offered “%{name}” to %{user}.',
  'house.accepted': 'The house is yours now.',
  'house.rejected': 'You have refused the house.',
  'house.kept': 'The house stays yours.',
  ownershipTransferToUser: 'On its way to',
  ownershipReceive: 'Offered to you',

  // rooms
  roomManager: 'Rooms',
  addRoom: 'Add a room',
  editRoomNew: 'Arrange the rooms',
  roomName: 'Name of the room',
  hindRoomName: 'For example: Living room',
  roomNameMaxText: 'The name can have at most 100 characters.',
  iconRoom: 'Icon',
  colorRoom: 'Colour',
  selectRoom: 'Choose a room',
  noRoom: 'This house has no rooms yet.',
  'room.icon': 'Icon %{number}',
  'room.color': 'Colour %{number}',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

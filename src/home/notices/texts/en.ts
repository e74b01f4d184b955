export const en = {
  // what waits for the user, behind its number
  deviceSharing: 'Shared devices',
  'shareSwitch.one': 'device was shared with you',
  shareSwitch: 'devices were shared with you',
  shareHouse: 'Shared houses',
  'shareHouses.one': 'house was shared with you',
  shareHouses: 'houses were shared with you',
  'ownershipReceive.one': 'house is offered to you',
  'ownershipReceive.several': 'houses are offered to you',
  'invitationJoinGroup.one': 'invitation to an alarm group',
  invitationJoinGroup: 'invitations to alarm groups',
  'inventedRfGroup.one': 'invitation to a radio group',
  inventedRfGroup: 'invitations to radio groups',
  warrantyTime: 'Warranty',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty': 'Extend the warranty of a device',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty': 'Extend the warranty of %{num} devices',

  // firmware
  'updateFw.title': 'Updates',
  'updateFw.oneDeviceCanUpdate': 'A device can be updated',
  'updateFw.numDeviceCanUpdate': '%{num} devices can be updated',
  'sensorNeedUpdate.one': 'stair sensor can be updated',
  sensorNeedUpdate: 'stair sensors can be updated',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

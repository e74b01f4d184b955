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
  'inventedRfGroup.one': 'invitation to a group of radio hubs',
  inventedRfGroup: 'invitations to groups of radio hubs',
  warrantyTime: 'Warranty',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty':
    'The warranty of a device ends soon. You can extend it.',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty':
    'The warranty of %{num} devices ends soon. You can extend it.',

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

export const ja = {
  // what waits for the user, behind its number
  deviceSharing: 'デバイスの共有',
  'shareSwitch.one': '台のデバイスが共有されました',
  shareSwitch: '台のデバイスが共有されました',
  shareHouse: '家の共有',
  'shareHouses.one': '軒の家が共有されました',
  shareHouses: '軒の家が共有されました',
  'ownershipReceive.one': '軒の家の譲渡が届いています',
  'ownershipReceive.several': '軒の家の譲渡が届いています',
  'invitationJoinGroup.one': '件の防犯グループへの招待',
  invitationJoinGroup: '防犯グループへの招待',
  'inventedRfGroup.one': '件のRFハブグループへの招待',
  inventedRfGroup: 'RFハブグループへの招待',
  warrantyTime: '保証',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty': '1台のデバイスの保証を延長できます',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty': '%{num}台のデバイスの保証を延長できます',

  // firmware
  'updateFw.title': 'アップデート',
  'updateFw.oneDeviceCanUpdate': '1台のデバイスを更新できます',
  'updateFw.numDeviceCanUpdate': '%{num}台のデバイスを更新できます',
  'sensorNeedUpdate.one': '台の階段センサーを更新できます',
  sensorNeedUpdate: '台の階段センサーを更新できます',
};

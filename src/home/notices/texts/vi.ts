export const vi = {
  // what waits for the user, behind its number
  deviceSharing: 'Thiết bị được chia sẻ',
  'shareSwitch.one': 'thiết bị đang chờ bạn nhận',
  shareSwitch: 'thiết bị đang chờ bạn nhận',
  shareHouse: 'Nhà được chia sẻ',
  'shareHouses.one': 'nhà đang chờ bạn nhận',
  shareHouses: 'nhà đang chờ bạn nhận',
  'ownershipReceive.one': 'nhà được chuyển quyền sở hữu cho bạn',
  'ownershipReceive.several': 'nhà được chuyển quyền sở hữu cho bạn',
  'invitationJoinGroup.one': 'lời mời vào nhóm chống trộm',
  invitationJoinGroup: 'lời mời vào nhóm chống trộm',
  'inventedRfGroup.one': 'lời mời vào nhóm trung tâm RF',
  inventedRfGroup: 'lời mời vào nhóm trung tâm RF',
  warrantyTime: 'Bảo hành',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty': '1 thiết bị có thể gia hạn bảo hành',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty': '%{num} thiết bị có thể gia hạn bảo hành',

  // firmware
  'updateFw.title': 'Cập nhật',
  'updateFw.oneDeviceCanUpdate': '1 thiết bị có bản cập nhật mới',
  'updateFw.numDeviceCanUpdate': '%{num} thiết bị có bản cập nhật mới',
  'sensorNeedUpdate.one': 'cảm biến cầu thang có bản cập nhật mới',
  sensorNeedUpdate: 'cảm biến cầu thang có bản cập nhật mới',
};

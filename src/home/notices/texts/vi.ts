import type { en } from './en';

export const vi: typeof en = {
  // pending notices
  deviceSharing: 'Thiết bị được chia sẻ',
  'shareSwitch.one': '%{num} thiết bị đang chờ bạn nhận',
  shareSwitch: '%{num} thiết bị đang chờ bạn nhận',
  shareHouse: 'Nhà được chia sẻ',
  'shareHouses.one': '%{num} nhà đang chờ bạn nhận',
  shareHouses: '%{num} nhà đang chờ bạn nhận',
  'ownershipReceive.one': '%{num} nhà đang chờ bạn nhận quyền sở hữu',
  'ownershipReceive.several': '%{num} nhà đang chờ bạn nhận quyền sở hữu',
  invitation: 'Lời mời',
  'invitationJoinGroup.one': '%{num} lời mời vào nhóm chống trộm',
  invitationJoinGroup: '%{num} lời mời vào nhóm chống trộm',
  'inventedRfGroup.one': '%{num} lời mời vào nhóm trung tâm RF',
  inventedRfGroup: '%{num} lời mời vào nhóm trung tâm RF',
  warrantyTime: 'Bảo hành',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty': '1 thiết bị có thể gia hạn bảo hành',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty': '%{num} thiết bị có thể gia hạn bảo hành',

  // firmware
  'updateFw.title': 'Cập nhật',
  'updateFw.oneDeviceCanUpdate': '1 thiết bị có bản cập nhật mới',
  'updateFw.numDeviceCanUpdate': '%{num} thiết bị có bản cập nhật mới',
  'sensorNeedUpdate.one': '%{num} cảm biến cầu thang có bản cập nhật mới',
  sensorNeedUpdate: '%{num} cảm biến cầu thang có bản cập nhật mới',
};

import type { en } from './en';

export const vi: typeof en = {
  // people who hear of each other's alarms
  inviteJoinGroup: 'Lời mời vào nhóm',
  acceptInvited: 'Nhận lời mời',
  denyInvited: 'Từ chối lời mời',
  'group.refuse': 'Từ chối lời mời vào “%{name}”?',
  'group.invite': 'Mời thành viên',
  'group.inviteHint': 'Người nhận lời sẽ được báo khi có báo động trong nhóm.',
  'group.invited': 'Đã gửi lời mời.',
  'group.leave': 'Rời nhóm',
  'group.leaveQuestion':
    'Bạn sẽ không còn được báo khi có báo động trong nhóm này, và thiết bị của bạn cũng rời nhóm.',
  'group.delete': 'Xoá nhóm',
  'group.deleteQuestion': 'Mọi người trong nhóm sẽ không còn được báo khi nhà khác có báo động.',
  'group.gone': 'Nhóm này không còn nữa.',
  'group.remove': 'Đưa “%{name}” ra khỏi nhóm',
  'group.takeOut': 'Đưa ra',
  listEmpty: 'Chưa có',

  // anti-theft groups
  'thiefGroup.none':
    'Với nhóm chống trộm, hàng xóm và người thân biết ngay khi nhà bạn có báo động.',
  'thiefGroup.create': 'Tạo nhóm của tôi',
  'thiefGroup.own': 'Nhóm của tôi',
  'thiefGroup.devices': 'Thiết bị chống trộm trong nhóm',
  'thiefGroup.bring': 'Thiết bị bạn đưa vào nhóm',
  addNewDeviceToUserGroup: 'Chọn thiết bị của bạn',
  'thiefGroup.noDevice': 'Bạn chưa có thiết bị chống trộm nào trong nhà này.',
  'thiefGroup.removeQuestion': 'Những người khác sẽ không còn được báo khi thiết bị này báo động.',
  notifyType: 'Khi có báo động trong nhóm',
  sirenHowl: 'Còi nhà tôi hú',
  flashingLights: 'đèn nháy',
  onlyReceivedNotify: 'Chỉ nhận thông báo trên điện thoại',

  // groups of radio hubs
  RFGroupList: 'Nhóm trung tâm RF',
  notInGroup:
    'Bạn chưa ở trong nhóm nào. Trong một nhóm, trung tâm RF của nhiều nhà cảnh báo cho nhau.',
  'RFcenter.createGroupFamily': 'Nhóm mới',
  groupName: 'Tên nhóm',
  renameGroup: 'Đổi tên nhóm',
  'RFcenter.member': 'Thành viên',
  'RFcenter.admin': 'Quản trị',
  'RFcenter.hubsInGroup': 'Trung tâm RF trong nhóm',
  'RFcenter.hubOf': 'Trung tâm RF của %{user}',
  'RFcenter.hubsToAdd': 'Thêm trung tâm RF của bạn',
  'RFcenter.addHub': 'Thêm “%{name}”',
  'RFcenter.removeHubQuestion':
    'Thiết bị sẽ không còn cảnh báo cho những nhà khác, và không còn nhận cảnh báo từ họ.',
  'RFcenter.deviceIsAlready': 'Trung tâm RF này đã ở trong nhóm.',
  'RFcenter.deviceInOtherGroup': 'Trung tâm RF này đang ở nhóm khác',
  'RFcenter.moveQuestion': 'Đưa “%{name}” ra khỏi nhóm đó và thêm vào nhóm này?',
  'RFcenter.move': 'Thêm vào đây',
  'RFcenter.underDeviceLinkFailed': 'Trung tâm RF chưa vào được nhóm. Vui lòng thử lại.',
  'RFcenter.removeMember': 'Đưa %{user} ra khỏi nhóm',
  'RFcenter.removeMemberAskText': 'Trung tâm RF của người này cũng rời nhóm.',
  'group.join': 'Vào nhóm',
};

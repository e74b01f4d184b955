import type { en } from './en';

export const vi: typeof en = {
  // a room
  turnOnAll: 'Bật tất cả',
  turnOffAll: 'Tắt tất cả',
  pressAddDevice: 'Thêm thiết bị vào phòng',
  emptyRoom: 'Phòng này chưa có thiết bị nào.',
  emptyDefaultRoom: 'Thiết bị chưa xếp vào phòng nào sẽ hiện ở đây.',
  roomGone: 'Phòng này không còn nữa.',
  cannotEditDefaultRoom: 'Đây là phòng mặc định nên không thể chỉnh sửa.',
  settingOptions: 'Cài đặt phòng',
  addDevice: 'Thêm thiết bị',
  'camera.takeACamera': 'Camera của phòng',
  deleteRoom: 'Xoá phòng',
  notify_delete_room: 'Xoá “%{roomName}”? Các thiết bị vẫn ở lại trong nhà.',

  // changing it
  editRoom: 'Sửa phòng',
  removeDeviceRoom: 'Đưa thiết bị ra khỏi phòng',
  removeDevice: 'Đưa %{name} ra khỏi phòng',
  putDeviceBack: 'Đưa “%{name}” trở lại',

  // putting things in order
  sortText: 'Giữ và kéo để sắp xếp',

  // moving devices
  notOperateHome: 'Chỉ chủ nhà mới làm được việc này.',
  deviceLinkAtmWarning: 'Công tắc này đang hoạt động cùng công tơ điện nên không thể chuyển đi.',
  addToRoom: 'Thêm vào phòng',
  noDeviceToAdd: 'Mọi thiết bị đều đã có phòng.',
  'motel.roomHasATMorElM': 'Phòng này đã có công tơ điện hoặc aptomat.',
  'moveDeviceSheet.selectHouse': 'Chuyển đến nhà nào?',
  'moveDeviceSheet.selectRoom': 'Chuyển đến phòng nào?',
  'moveDeviceSheet.noHouse': 'Bạn chưa có nhà riêng nào để chuyển thiết bị đến.',
  'DriverLed.deviceInConfigLink':
    'Một thiết bị đã chọn đang liên kết với bộ điều khiển LED. Vui lòng xoá liên kết trước.',
};

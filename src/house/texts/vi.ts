import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  // houses
  houseManagement: 'Quản lý nhà',
  noHouse: 'Bạn chưa có nhà nào.',
  addNewHome: 'Thêm nhà',
  changerInfoHouse: 'Sửa nhà',
  moveHouseSuccess: 'Đã chuyển sang nhà khác.',
  movingIn: 'Đang chuyển đến “%{name}”...',
  hindHouseName: 'Tên nhà',
  hindHouseNameNew: 'Ví dụ: Nhà số 12 phố Vườn',
  hindHouseAddressNew: 'Số nhà, đường, thành phố',
  nameHouseMaxText: 'Tên nhà tối đa 50 ký tự.',
  addressHouseMaxText: 'Địa chỉ tối đa 80 ký tự.',
  'motel.defaultHouse': 'Nhà ở',
  'motel.motel': 'Nhà trọ',
  'alarm.timezone': 'Múi giờ',
  'alarm.selectTimezone': 'Chọn múi giờ',
  titleSearchTimezone: 'Tìm theo khu vực hoặc múi giờ',
  region: 'Khu vực',
  'infoDevice.ownerHouse': 'Chủ nhà',
  houseShareReceivedFrom: 'Được chia sẻ từ',
  'house.change': 'Chuyển sang nhà khác',
  'house.options': 'Tuỳ chọn của “%{name}”',
  'house.setDefault': 'Đặt làm nhà mặc định',
  'house.delete': 'Xoá nhà',
  'house.deleteQuestion':
    'Xoá “%{name}” cùng toàn bộ phòng, thiết bị và ngữ cảnh? Bạn sẽ không thể hoàn tác.',
  'house.hasLocks': 'Vui lòng xoá các khoá thông minh của nhà này trước.',
  'house.leave': 'Rời khỏi nhà',
  'house.leaveQuestion':
    'Rời khỏi “%{name}”? Bạn sẽ không thấy các thiết bị trong nhà cho đến khi được chia sẻ lại.',

  // handing a house over
  changerPermission: 'Chuyển quyền sở hữu',
  acceptOwnership: 'Nhận quyền sở hữu nhà',
  rejectOwnership: 'Từ chối nhận nhà',
  cancelOwnership: 'Huỷ chuyển quyền sở hữu nhà',
  'house.accepted': 'Nhận quyền sở hữu nhà thành công.',
  'house.rejected': 'Từ chối nhận nhà thành công.',
  'house.kept': 'Huỷ chuyển quyền sở hữu nhà thành công.',
  ownershipTransferToUser: 'Đang chuyển cho',
  ownershipReceive: 'Chờ bạn nhận nhà',

  // rooms
  roomManager: 'Quản lý phòng',
  addRoom: 'Thêm phòng',
  editRoomNew: 'Sắp xếp phòng',
  roomName: 'Tên phòng',
  hindRoomName: 'Ví dụ: Phòng khách',
  roomNameMaxText: 'Tên phòng tối đa 100 ký tự.',
  iconRoom: 'Biểu tượng',
  colorRoom: 'Màu sắc',
  selectRoom: 'Chọn phòng',
  noRoom: 'Nhà này chưa có phòng nào.',
  'room.icon': 'Biểu tượng %{number}',
  'room.color': 'Màu %{number}',
};

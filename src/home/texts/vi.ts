import type { en } from './en';

export const vi: typeof en = {
  // the options of the home screen
  showAptomat: 'Điện năng ở đầu trang',
  noAptomat: 'Chưa chọn aptomat hay công tơ',
  temperature: 'Nhiệt độ',
  humidity: 'Độ ẩm',
  currentLocation: 'Thời tiết nơi bạn ở',
  showDoorHome: 'Cửa ở đầu trang',
  noDoor: 'Chưa chọn cửa',
  coverPhoto: 'Ảnh bìa',
  configDeviceLan: 'Điều khiển không cần Internet',
  'hsv2.connected': 'Đã kết nối với gateway',

  // help
  support: 'Hỗ trợ',
  contactToAgent: 'Gọi đại lý của bạn',
  teachnicalSupport: 'Hỗ trợ kỹ thuật',
  sendFeedbackToProducer: 'Góp ý cho nhà sản xuất',

  // the question for the rest of the profile
  'user.updateInfoTitle': 'Hoàn thiện hồ sơ',
  'user.updateInfoMessage': 'Hãy cho chúng tôi biết ngày sinh để gửi lời chúc đến bạn.',
  'user.updateInfoActionUpdate': 'Cập nhật',

  // what stands in place of the rooms
  'home.noHouse': 'Chào mừng bạn',
  'home.noHouseHint': 'Hãy thêm nhà của bạn trước, rồi đưa thiết bị vào từng phòng.',
  'home.noDevices': 'Nhà đang chờ thiết bị',
  'home.noDevicesOfOwner': 'Chủ nhà chưa thêm thiết bị nào.',
  'home.noDevicesHint': 'Thêm thiết bị đầu tiên để bật tắt ngay tại đây.',
  'home.addDevice': 'Thêm thiết bị',
  'home.notLoaded': 'Không tải được nhà của bạn',
  'home.lanMode': 'Đang điều khiển không cần Internet',
  'home.leaveLanMode': 'Kết nối lại Internet',
  'home.connecting': 'Đang kết nối tới nhà bạn...',
};

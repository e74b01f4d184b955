import type { en } from './en';

export const vi: typeof en = {
  detailDevice: 'Thông tin thiết bị',
  deviceSettings: 'Cài đặt',
  generalInformation: 'Thông tin chung',
  deleteDevice: 'Xoá thiết bị',
  renameDevice: 'Đổi tên thiết bị',
  deviceName: 'Tên thiết bị',
  selectIcon: 'Chọn biểu tượng',
  sharesub: 'Đã chia sẻ với %{num} người',
  timer: 'Hẹn giờ',
  timersub: '%{num} hẹn giờ',
  'buoy.functionOnlyRunWhenModeAuto':
    'Khi phao đang điều khiển, bơm không nhận hẹn giờ. Vui lòng tắt chế độ tự động trước.',
  shotcut: 'Thêm vào màn hình chính',
  notifyDeviceOff: 'Báo khi ngoại tuyến',

  // what has happened to it
  doorHistory: 'Lịch sử',
  subDoorHistory: 'Những gì đã xảy ra và khi nào',
  noDoorHistory: 'Chưa có gì xảy ra.',

  // what is known of a device
  production: 'Nhà sản xuất',
  wifi: 'Wi-Fi',
  deviceIP: 'Địa chỉ IP',
  deviceTypeTitle: 'Loại thiết bị',
  deviceId: 'Mã thiết bị',
  'infoDevice.activationDate': 'Ngày kích hoạt',
  deviceNoActive: 'Chưa kích hoạt',
  timeCreate: 'Ngày thêm',
  'infoDevice.warrantyTime': 'Bảo hành',
  'extendedWarrantySetting.timeWarranty': '%{monthmain}, gia hạn thêm %{monthextra} tháng',
  'infoDevice.owner': 'Chủ thiết bị',
  'infoDevice.ownerYou': 'Bạn',
  'infoDevice.shared': 'Chia sẻ',
  'infoDevice.sharedEmpty': 'Chưa chia sẻ với ai',
  'infoDevice.errorLoadData': 'Không tải được danh sách người có thiết bị này.',
  'infoDevice.noWifi': 'Chưa kết nối tới Wi-Fi',
  'infoDevice.changeIcon': 'Đổi biểu tượng',
  'infoDevice.icon': 'Biểu tượng %{number}',
  'infoDevice.linkQr': 'Liên kết QR',
  'infoDevice.noShortcut': 'Màn hình chính của điện thoại này không nhận lối tắt.',
  'infoDevice.startBluetooth': 'Kết nối qua Bluetooth',
  'infoDevice.endBluetooth': 'Ngắt kết nối Bluetooth',

  // stair sensors
  linkSwitchText: 'Công tắc đã liên kết',
  'infoDevice.linkedSwitches': '%{num} thiết bị',
  descriptionGetInfoPv41: 'Đi qua cảm biến để đánh thức nó, rồi giữ điện thoại ở gần.',
  'switch.protection': 'Chống bấm nhầm',
  'switch.lock': 'Khoá nút trên tường',
  'switch.ask': 'Hỏi trước khi bật/tắt trên ứng dụng',
  'switch.lockAndAsk': 'Khoá nút và hỏi trước',
  pressMode: 'Tự trở lại',
  pressModeBuoy: 'Bơm tự dừng',
  'fanoem.autoClickModeFanOem': 'Quạt tự dừng',
  messageClickModeNew:
    'Sau %{time} (phút:giây) kể từ khi bật/tắt, kênh tự trở lại. Với 00:00, kênh giữ nguyên.',
  messageClickModeNewBuoy:
    'Bơm dừng sau %{time} (phút:giây) kể từ khi bật. Với 00:00, bơm chạy tiếp.',
  'clickModeText.offAfter': 'Tự tắt sau %{time}',
  'clickModeText.onAfter': 'Tự bật lại sau %{time}',
  'clickModeText.hours': '%{hour} giờ',
  'clickModeText.minutes': '%{minute} phút %{second} giây',
  'clickModeText.seconds': '%{second} giây',
  'switch.powerOn': 'Khi có điện lại',
};

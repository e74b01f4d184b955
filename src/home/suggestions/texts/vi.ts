import type { en } from './en';

export const vi: typeof en = {
  // the day's suggestion: "Bật Đèn sân lúc 7:05"
  suggestDevice: 'Hẹn giờ mỗi ngày?',
  suggestOn: 'Bật %{name} lúc %{time}',
  suggestOff: 'Tắt %{name} lúc %{time}',
  suggestOpen: 'Mở %{name} lúc %{time}',
  suggestClose: 'Đóng %{name} lúc %{time}',
  deviceAt: '%{name} lúc %{time}',

  // what a device can do
  advancedFeaturesText: 'Tính năng nâng cao',

  // a new device at the top of the home screen
  'ElMeter.titleModal': 'Điện năng trong tầm mắt',
  'ElMeter.messageModal': 'Hiển thị lượng điện thiết bị này đo được trong tháng ở đầu trang chủ?',
  titleModal: 'Cửa trong tầm mắt',
  messageModal: 'Hiển thị trạng thái cửa ở đầu trang chủ và mở cửa ngay từ đó?',
  'header.show': 'Hiển thị',
};

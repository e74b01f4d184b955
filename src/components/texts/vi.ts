import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  warningDeleteDevice: 'Bạn có muốn xoá thiết bị này không?',
  warningDeleteDeviceWithName: 'Bạn có muốn xoá “%{deviceName}” không?',
  maxTextInput: 'Nội dung quá dài nên đã được rút ngắn.',
  dataEmpty: 'Chưa có dữ liệu',
  searchCountry: 'Tìm quốc gia',
  chooseCountry: 'Chọn quốc gia',
  scrollToEnd: 'Cuộn xuống cuối',
  'search.hint': 'Tìm kiếm...',
  'search.none': 'Không có kết quả',
  'slider.brightness': 'Độ sáng',
  'slider.colorTemperature': 'Nhiệt độ màu',
  'search.clear': 'Xoá nội dung tìm kiếm',
  'password.show': 'Hiện mật khẩu',
  'password.hide': 'Ẩn mật khẩu',
};

import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  warningDeleteDevice: 'Bạn có muốn xoá thiết bị này không?',
  warningDeleteDeviceWithName: 'Bạn có muốn xoá “%{deviceName}” không?',
  maxTextInput: 'Nội dung quá dài nên đã được rút ngắn.',
  dataEmpty: 'Chưa có dữ liệu',
  searchCountry: 'Tìm quốc gia',
  chooseCountry: 'Chọn quốc gia',
  scrollToEnd: 'Cuộn xuống cuối',
  searchHint: 'Tìm kiếm...',
  noResult: 'Không có kết quả',
  brightness: 'Độ sáng',
  colorTemperature: 'Nhiệt độ màu',
  clearSearch: 'Xoá nội dung tìm kiếm',
};

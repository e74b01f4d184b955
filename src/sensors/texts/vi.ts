import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  'sensorCommon.battery': 'Pin',
  'sensorCommon.address': 'Địa chỉ',

  // doors
  'ocsSensor.status': 'Trạng thái cửa',
  'ocsSensor.open': 'Đang mở',
  'ocsSensor.close': 'Đã đóng',
  warningClose: 'Cảnh báo chưa đóng cửa',
  'ocsSensor.warningCloseDoorMessage': 'Sau %{minute} phút %{second} giây',
  'ocsSensor.warningCloseDoorMessageWithoutMinute': 'Sau %{second} giây',
  'ocsSensor.warningCloseDoorDes': 'Cửa được phép mở trong bao lâu?',
  'ocsSensor.warningCloseDoorDes1': 'Chọn 00:00 để tắt cảnh báo.',
  'ocsSensor.minTime': 'Vui lòng chọn ít nhất một phút.',
  'ocsSensor.syncStatus': 'Tiết kiệm pin',
  notifyDoor: 'Thông báo khi cửa mở',
  linkSensorOffline: 'Bật đèn khi cửa mở',
  ring: 'Còi của cảm biến',
  offBell: 'Tắt còi',
  onBell: 'Bật còi',

  // motion
  'mosSensor.status': 'Chuyển động',
  'mosSensor.motion': 'Có chuyển động',
  'mosSensor.noMotion': 'Không có chuyển động',
  'mosSensor.mode': 'Ánh sáng',
  'mosSensor.modeDark': 'Trời tối',
  'mosSensor.modeLight': 'Trời sáng',
  'mosSensor.selectBrightness': 'Ngày hay đêm',
  'mosSensor.brightnessHint': 'Từ độ sáng nào thì cảm biến coi là ban ngày?',
  'mosSensor.settingSensorDelay': 'Độ trễ của cảm biến',

  // temperature and humidity
  temperatureTab: 'Nhiệt độ %{temp}°C',
  humidityTab: 'Độ ẩm %{humidity}%',
  aroundTemp: 'Nhiệt độ trong phòng',
  aroundHumidity: 'Độ ẩm trong phòng',
  'climate.earlier': 'Trước đó',
  'climate.later': 'Sau đó',
  'climate.range': 'Từ %{least} đến %{most}',

  // smoke
  'smokeSensor.status': 'Khói',
  'smokeSensor.smoke': 'Có khói!',
  'smokeSensor.noSmoke': 'Không có khói',
  'smokeSensor.turnOffBell': 'Tắt còi báo động',
  'smokeSensor.turnOffBellSuccess': 'Đã tắt còi.',
  'smokeSensor.threshold': 'Ngưỡng báo khói',
  'smokeSensor.thresholdHint': 'Từ %{min} đến %{max}',
  coefficientRange: 'Vui lòng nhập số từ %{min} đến %{max}.',
  'smokeSensor.notify': 'Thông báo khi có khói',
  'smokeSensor.connect': 'Kết nối qua Bluetooth',
  'smokeSensor.connectHint': 'Cần thiết để thay đổi cài đặt',
};

export const vi = {
  'label.code': 'Mã QR',
  'label.deviceId': 'Mã thiết bị',
  'label.kind': 'Loại thiết bị',
  'label.again': 'Quét lại',
};

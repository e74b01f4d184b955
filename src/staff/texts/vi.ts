import type { en } from './en';

export const vi: typeof en = {
  'label.code': 'Mã QR',
  'label.deviceId': 'Mã thiết bị',
  'label.kind': 'Loại thiết bị',
  'label.scanAnother': 'Quét lại',
};

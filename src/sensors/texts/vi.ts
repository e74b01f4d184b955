import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  'ocsSensor.open': 'Đang mở',
  'ocsSensor.close': 'Đã đóng',
  'mosSensor.motion': 'Có chuyển động',
  'mosSensor.noMotion': 'Không có chuyển động',
  'smokeSensor.turnOffBellSuccess': 'Đã tắt còi.',
};

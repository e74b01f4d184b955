import type { en } from './en';

export const vi: typeof en = {
  screenNotAvailable: 'Trang này chưa có trong phiên bản ứng dụng này.',
  unread: '%{num} mới',
};

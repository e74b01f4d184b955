import type { en } from './en';

export const lo: typeof en = {
  screenNotAvailable: 'ໜ້ານີ້ຍັງບໍ່ມີໃນແອັບລຸ້ນນີ້.',
  unread: 'ໃໝ່ %{num}',
};

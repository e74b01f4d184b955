import type { en } from './en';

export const lo: typeof en = {
  'label.code': 'ລະຫັດ QR',
  'label.deviceId': 'ລະຫັດອຸປະກອນ',
  'label.kind': 'ປະເພດອຸປະກອນ',
  'label.scanAnother': 'ສະແກນໃໝ່',
};

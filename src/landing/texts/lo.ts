import type { en } from './en';

export const lo: typeof en = {
  'landing.detail': 'ລາຍລະອຽດ',
  'landing.list': 'ໜ້າໂຄສະນາ',
  'landing.none': 'ຍັງບໍ່ມີໜ້າໂຄສະນາ',
  'landing.active': 'ເປີດໃຊ້ຢູ່',
  'landing.paused': 'ຢຸດຊົ່ວຄາວ',
};

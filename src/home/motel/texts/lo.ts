import type { en } from './en';

export const lo: typeof en = {
  clickToChangeCoverPhoto: 'ປ່ຽນຮູບທີ່ສະແດງຢູ່ເທິງສຸດຂອງໜ້າຫຼັກ',
  'motel.arrangeRoom': 'ຈັດລຽງຫ້ອງເຊົ່າ',
  'motel.product': 'ໝໍ້ນັບໄຟສຳລັບຫ້ອງເຊົ່າ',
};

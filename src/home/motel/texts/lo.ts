import type { en } from './en';

export const lo: typeof en = {
  clickToChangeCoverPhoto: 'ປ່ຽນຮູບທີ່ສະແດງຢູ່ເທິງສຸດຂອງໜ້າຫຼັກ',
  'user.userDemoCanNotAddDevice': 'ນີ້ແມ່ນບັນຊີທົດລອງ. ເຂົ້າສູ່ລະບົບດ້ວຍບັນຊີຂອງທ່ານເພື່ອເພີ່ມອຸປະກອນ.',
  'motel.arrangeRoom': 'ຈັດລຽງຫ້ອງເຊົ່າ',
  'motel.product': 'ໝໍ້ນັບໄຟສຳລັບຫ້ອງເຊົ່າ',
};

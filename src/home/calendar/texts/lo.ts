import type { en } from './en';

export const lo: typeof en = {
  lunarCalendar: 'ປະຕິທິນຈັນທະຄະຕິ',

  'weekday.monday': 'ວັນຈັນ',
  'weekday.tuesday': 'ວັນອັງຄານ',
  'weekday.wednesday': 'ວັນພຸດ',
  'weekday.thursday': 'ວັນພະຫັດ',
  'weekday.friday': 'ວັນສຸກ',
  'weekday.saturday': 'ວັນເສົາ',
  'weekday.sunday': 'ວັນອາທິດ',

  // solar events
  'event.newYear': 'ປີໃໝ່ສາກົນ',
  'event.valentine': 'ວັນແຫ່ງຄວາມຮັກ',
  'event.doctors': 'ວັນແພດຫວຽດນາມ',
  'event.womenWorld': 'ວັນແມ່ຍິງສາກົນ',
  'event.reunification': 'ວັນທ້ອນໂຮມປະເທດຫວຽດນາມ',
  'event.labour': 'ວັນກຳມະກອນສາກົນ',
  'event.children': 'ວັນເດັກນ້ອຍສາກົນ',
  'event.family': 'ວັນຄອບຄົວຫວຽດນາມ',
  'event.invalids': 'ວັນນັກຮົບເສຍອົງຄະ ແລະ ເສຍສະຫຼະຊີວິດ',
  'event.national': 'ວັນຊາດຫວຽດນາມ',
  'event.women': 'ວັນແມ່ຍິງຫວຽດນາມ',
  'event.teachers': 'ວັນຄູຫວຽດນາມ',
  'event.christmasEve': 'ຄືນກ່ອນວັນຄຣິດສະມາດ',
  'event.christmas': 'ວັນຄຣິດສະມາດ',

  // lunar events
  'event.tet': 'ປີໃໝ່ຈັນທະຄະຕິ',
  'event.firstFullMoon': 'ວັນເພັງທຳອິດຂອງປີ',
  'event.hungKings': 'ບຸນບູຊາກະສັດຮຸ່ງ',
  'event.buddha': 'ວັນປະສູດພະພຸດທະເຈົ້າ',
  'event.doanNgo': 'ບຸນດວານຫງໍ',
  'event.vuLan': 'ບຸນວູລານ, ວັນລະນຶກບຸນຄຸນພໍ່ແມ່',
  'event.midAutumn': 'ບຸນໄຫວ້ພະຈັນ',
  'event.kitchenGods': 'ວັນສົ່ງເທວະດາເຕົາໄຟຂຶ້ນສະຫວັນ',

  // sayings for all other days
  'saying.proverb': 'ສຸພາສິດຫວຽດນາມ',
  'saying.needle': 'ຝົນເຫຼັກດົນໆ ມື້ໜຶ່ງກໍເປັນເຂັມ.',
  'saying.lamp': 'ໃກ້ນ້ຳມຶກກໍດຳ, ໃກ້ໂຄມໄຟກໍແຈ້ງ.',
  'saying.fruit': 'ກິນໝາກໄມ້ ຢ່າລືມຄົນປູກ.',
  'saying.journey': 'ເດີນທາງມື້ໜຶ່ງ ໄດ້ຄວາມຮູ້ກັບມາກະຕ່າໜຶ່ງ.',
  'saying.wood': 'ໄມ້ດີ ດີກວ່າສີງາມ.',
  'saying.leaves': 'ໃບດີຫໍ່ໃບຂາດ.',
  'saying.words': 'ຄຳເວົ້າບໍ່ຕ້ອງຊື້, ເລືອກຄຳທີ່ມ່ວນຫູ.',
  'saying.trees': 'ຕົ້ນໄມ້ຕົ້ນດຽວບໍ່ເປັນພູ, ສາມຕົ້ນລວມກັນກາຍເປັນພູສູງ.',
  'saying.stone': 'ນ້ຳໄຫຼດົນໆ ຫີນກໍກ່ອນ.',
  'saying.hand': 'ຮຽນຮ້ອຍເທື່ອ ບໍ່ເທົ່າມືທີ່ເຄີຍເຮັດ.',
  'saying.source': 'ດື່ມນ້ຳ ໃຫ້ຄິດຮອດແຫຼ່ງນ້ຳ.',
  'saying.horse': 'ມ້າໂຕດຽວເຈັບ ໝົດຄອກບໍ່ກິນຫຍ້າ.',
};

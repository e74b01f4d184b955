export const lo = {
  lunarCalendar: 'ປະຕິທິນຈັນທະຄະຕິ',

  'weekday.monday': 'ວັນຈັນ',
  'weekday.tuesday': 'ວັນອັງຄານ',
  'weekday.wednesday': 'ວັນພຸດ',
  'weekday.thursday': 'ວັນພະຫັດ',
  'weekday.friday': 'ວັນສຸກ',
  'weekday.saturday': 'ວັນເສົາ',
  'weekday.sunday': 'ວັນອາທິດ',

  // days of the solar calendar
  'event.newYear': 'ປີໃໝ່ສາກົນ',
  'event.valentine': 'ວັນແຫ່ງຄວາມຮັກ',
  'event.womenWorld': 'ວັນແມ່ຍິງສາກົນ',
  'event.labour': 'ວັນກຳມະກອນສາກົນ',
  'event.children': 'ວັນເດັກນ້ອຍສາກົນ',
  'event.national': 'ວັນຊາດຫວຽດນາມ',
  'event.christmasEve': 'ຄືນກ່ອນວັນຄຣິດສະມາດ',
  'event.christmas': 'ວັນຄຣິດສະມາດ',

  // days of the lunar calendar
  'event.tet': 'ປີໃໝ່ຈັນທະຄະຕິ',
  'event.midAutumn': 'ບຸນໄຫວ້ພະຈັນ',

  // for all other days
  'saying.proverb': 'ສຸພາສິດຫວຽດນາມ',
};

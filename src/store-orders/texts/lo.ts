export const lo = {
  'cart.empty': 'ກະຕ່າວ່າງເປົ່າ.',
  'cart.noneChosen': 'ກະລຸນາເລືອກຢ່າງໜ້ອຍໜຶ່ງສິນຄ້າ.',
  'cart.total': 'ຍອດຊຳລະ',
  'cart.order': 'ສັ່ງຊື້ (%{num})',
  'cart.remove': 'ເອົາ “%{name}” ອອກຈາກກະຕ່າ',
  'event.code': 'ລະຫັດລຸ້ນໂຊກຂອງທ່ານ',
  'event.noCode': 'ແບ່ງປັນເພື່ອຮັບລະຫັດ',
  'event.copied': 'ຄັດລອກຂໍ້ຄວາມແລ້ວ.',
  'event.notShared': 'ແບ່ງປັນບໍ່ໄດ້. ກະລຸນາລອງໃໝ່.',
  'event.failed': 'ໂຫຼດກິດຈະກຳບໍ່ໄດ້.',
};

export const lo = {
  'cart.empty': 'ກະຕ່າວ່າງເປົ່າ.',
  'cart.noneChosen': 'ກະລຸນາເລືອກຢ່າງໜ້ອຍໜຶ່ງສິນຄ້າ.',
  'cart.total': 'ຍອດຊຳລະ',
  'cart.order': 'ສັ່ງຊື້ (%{num})',
  'cart.remove': 'ເອົາ “%{name}” ອອກຈາກກະຕ່າ',
};

import type { en } from './en';

export const lo: typeof en = {
  // coins
  'coin.title': 'ຫຼຽນ Sovelan',
  'coin.history': 'ປະຫວັດການເຮັດທຸລະກຳ',
  'coin.noHistory': 'ທ່ານຍັງບໍ່ມີທຸລະກຳ.',
  'coin.left': 'ຍອດເຫຼືອ: %{num}',

  // lucky wheel
  'wheel.title': 'ມິນິເກມ',
  'wheel.spin': 'ໝຸນ',
  'wheel.spinsLeft': 'ສິດໝຸນທີ່ເຫຼືອ: %{num}',
  'wheel.balance': 'ທ່ານມີ: %{num}',
  'wheel.answerLost': 'ສິດໝຸນຖືກໃຊ້ແລ້ວ ແຕ່ໂຫຼດຜົນບໍ່ໄດ້. ເບິ່ງລາງວັນຂ້າງລຸ່ມວ່າທ່ານໄດ້ຫຍັງ.',
  'wheel.wins': 'ລາງວັນຂອງທ່ານ',
  'wheel.noWins': 'ຍັງບໍ່ມີ. ຂໍໃຫ້ໂຊກດີ!',
  'wheel.won': 'ທ່ານໄດ້ຮັບ %{num} ຫຼຽນ',
  'wheel.congratulations': 'ຊົມເຊີຍ!',
  'wheel.nextTime': 'ຂໍໃຫ້ໂຊກດີຄັ້ງໜ້າ!',
  'wheel.noSpins': 'ທ່ານໝົດສິດໝຸນແລ້ວ',
  'wheel.noSpinsHint': 'ແບ່ງປັນບົດຄວາມເພື່ອຮັບສິດໝຸນເພີ່ມ!',
  'wheel.toPosts': 'ເບິ່ງບົດຄວາມ',
};

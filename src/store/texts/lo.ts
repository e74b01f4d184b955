export const lo = {
  // a campaign above a screen
  'popup.open': 'ເບິ່ງຂໍ້ສະເໜີ',
  // the lucky draw
  gameWithRewards: 'ຈັບສະຫຼາກລຸ້ນໂຊກ',
  winningCodeText: 'ລະຫັດລຸ້ນໂຊກ',
  notWinningCodeText: 'ທ່ານຍັງບໍ່ມີລະຫັດ. ເພີ່ມອຸປະກອນໃໝ່ອາດໄດ້ຮັບລະຫັດ.',
  activationDate: 'ວັນເປີດໃຊ້',
  lotteryDate: 'ວັນຈັບສະຫຼາກ',
  prizeWon: 'ທ່ານໄດ້ລະຫັດລຸ້ນໂຊກ',
  prizeSee: 'ເບິ່ງລະຫັດທັງໝົດ',
  prizeRules: 'ກົດລະບຽບການຈັບສະຫຼາກ',
};

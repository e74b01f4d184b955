import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  // blinds and curtains
  'blind.blindOpen': 'ເປີດ',
  'blind.stop': 'ຢຸດ',
  'blind.blindClose': 'ປິດ',
  'blind.blindOpenAll': 'ເປີດໝົດ',
  'blind.blindCloseAll': 'ປິດໝົດ',
  'blind.blindOpenPercent': 'ເປີດ %{percent}%',
  'blind.positionUnknown': 'ບໍ່ຮູ້ຕຳແໜ່ງ',
  'blind.openBy': '%{name}: ເປີດ, ເປັນເປີເຊັນ',
  'blind.closedBy': '%{name}: ປິດ, ເປັນເປີເຊັນ',
  'blind.settings': 'ຕັ້ງຄ່າ',
  'blind.blindMeasureWarningText': 'ຜ້າກັ້ງນີ້ຍັງບໍ່ໄດ້ວັດຄວາມຍາວ. ແຕະບ່ອນນີ້ເພື່ອວັດ.',

  'blind.blindScrollUI': 'ມ່ານມ້ວນ',
  'blind.selectTypeBlind': 'ຈຳນວນຜືນ',
  'blind.oneWindow': 'ໜຶ່ງຜືນ',
  'blind.twoWindow': 'ສອງຜືນ',
  'blind.chooseSide': 'ເປີດໄປທາງ',
  'blind.directionRight': 'ຂວາ',
  'blind.directionLeft': 'ຊ້າຍ',
  'blind.partner': 'ຜ້າກັ້ງຊັ້ນທີສອງຂອງປ່ອງຢ້ຽມນີ້',
  'blind.noPartner': 'ບໍ່ມີຊັ້ນທີສອງ',
  'blind.speed': 'ຄວາມໄວ',
  'blind.speedLow': 'ຊ້າ',
  'blind.speedMedium': 'ປານກາງ',
  'blind.speedHigh': 'ໄວ',
  'blind.reverseMotor': 'ປ່ຽນທິດມໍເຕີ',
  'blind.learnRemote': 'ເພີ່ມຣີໂໝດ RF',
  'blind.bell': 'ສຽງປີບ',
  'blind.measureAgain': 'ວັດຄວາມຍາວຄືນ',
  processingText: 'ກະລຸນາລໍຖ້າ...',

  // gates
  'gate.closeAll': 'ປິດໝົດ',
  'gate.noButtons': 'ປະຕູຮົ້ວນີ້ຍັງບໍ່ມີປຸ່ມ.',
  'gate.slidingGate': 'ບານດຽວ ຫຼື ບານເລື່ອນ',
  'gate.2-wingGate': 'ສອງບານ',
  'gate.wings': 'ຊະນິດປະຕູຮົ້ວ',
  oneWing: 'ຄົນຍ່າງ',
  'gate.txtWarningGatePasswordNotExits': 'ປ້ອງກັນປະຕູຮົ້ວນີ້ດ້ວຍລະຫັດຜ່ານ',
  'gate.advanceSetting': 'ຕັ້ງຄ່າຂັ້ນສູງ',

  // what timers and scenes do with a gate
  openTwoWing: 'ເປີດປະຕູຮົ້ວ',
  closeTwoWing: 'ປິດປະຕູຮົ້ວ',
  stopGateWing: 'ຢຸດປະຕູຮົ້ວ',
  openOneWing: 'ເປີດໜຶ່ງບານ',
  closeOneWing: 'ປິດໜຶ່ງບານ',
};

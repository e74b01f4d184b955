import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  noAdmin: 'ທ່ານບໍ່ມີສິດເຮັດສິ່ງນີ້.',
  cannotControlTime: 'ທ່ານບໍ່ສາມາດຄວບຄຸມອຸປະກອນນີ້ໃນຊ່ວງເວລານີ້.',
  loginAnother: 'ບັນຊີຂອງທ່ານໄດ້ເຂົ້າສູ່ລະບົບໃນໂທລະສັບອື່ນ.',
  deviceRemovedShare: '“%{nameDevice}” ບໍ່ໄດ້ແບ່ງປັນກັບທ່ານອີກຕໍ່ໄປ.',
  deviceSilent: '“%{nameDevice}” ບໍ່ຕອບ.',
  deviceUpdating: '“%{nameDevice}” ກຳລັງອັບເດດ. ກະລຸນາລໍຖ້າ.',
  textConfirm: 'ທ່ານຕ້ອງການເປີດ/ປິດອຸປະກອນນີ້ແທ້ບໍ?',
  confirmLinkControl: 'ລິ້ງຕ້ອງການຄວບຄຸມ “%{nameDevice}”. ທ່ານຕົກລົງບໍ?',
  noPermissionDeleteDevice: 'ມີແຕ່ເຈົ້າຂອງເຮືອນເທົ່ານັ້ນທີ່ລຶບອຸປະກອນນີ້ໄດ້.',
  updateSuccessText: 'ອັບເດດສຳເລັດ',
  gateWayNull: 'ບໍ່ພົບເກດເວຂອງອຸປະກອນນີ້.',
  selectedDeviceDisconnect: 'ອຸປະກອນທີ່ເລືອກບໍ່ໄດ້ເຊື່ອມຕໍ່.',
  optionPermissionRoleText: 'ສິດທີ່ເລືອກ',
  fullPermission: 'ສິດທັງໝົດ',
  basicPermission: 'ສິດພື້ນຖານ',
  'config.errorDefault': 'ເກີດຂໍ້ຜິດພາດໃນການຕັ້ງຄ່າ. ກະລຸນາລອງໃໝ່.',
};

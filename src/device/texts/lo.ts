import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  noAdmin: 'ທ່ານບໍ່ມີສິດເຮັດສິ່ງນີ້.',
  cannotControlTime: 'ທ່ານບໍ່ສາມາດຄວບຄຸມອຸປະກອນນີ້ໃນຊ່ວງເວລານີ້.',
  loginAnother: 'ບັນຊີຂອງທ່ານຖືກໃຊ້ເຂົ້າສູ່ລະບົບຢູ່ໂທລະສັບອື່ນ.',
  deviceRemovedShare: '“%{nameDevice}” ບໍ່ໄດ້ແບ່ງປັນກັບທ່ານອີກແລ້ວ.',
  deviceSilent: '“%{nameDevice}” ບໍ່ຕອບ.',
  deviceUpdating: '“%{nameDevice}” ກຳລັງອັບເດດ. ກະລຸນາລໍຖ້າ.',
  textConfirm: 'ທ່ານຕ້ອງການເປີດ/ປິດອຸປະກອນນີ້ບໍ?',
  confirmLinkControl: 'ລິ້ງໜຶ່ງຕ້ອງການຄວບຄຸມ “%{nameDevice}”. ທ່ານອະນຸຍາດບໍ?',
  noPermissionDeleteDevice: 'ສະເພາະເຈົ້າຂອງເຮືອນເທົ່ານັ້ນທີ່ລຶບອຸປະກອນນີ້ໄດ້.',
  updateSuccessText: 'ອັບເດດສຳເລັດແລ້ວ.',
  gateWayNull: 'ບໍ່ພົບເກດເວຂອງອຸປະກອນນີ້.',
  selectedDeviceDisconnect: 'ອຸປະກອນທີ່ເລືອກບໍ່ໄດ້ເຊື່ອມຕໍ່.',
  optionPermissionRoleText: 'ສິດທີ່ເລືອກ',
  fullPermission: 'ສິດທັງໝົດ',
  basicPermission: 'ສິດພື້ນຖານ',
  'config.errorDefault': 'ເກີດຂໍ້ຜິດພາດໃນການຕັ້ງຄ່າ. ກະລຸນາລອງໃໝ່.',
};

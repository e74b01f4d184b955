import type { en } from './en';

export const lo: typeof en = {
  'gateway.gatewayNotFound': 'ເຮືອນນີ້ບໍ່ມີເກດເວ.',
  'gateway.notResponding': 'ບໍ່ມີເກດເວຕອບ. ໂທລະສັບຕ້ອງໃຊ້ Wi-Fi ດຽວກັນກັບເກດເວ.',
  'gateway.needsLocalNetwork':
    'ບໍ່ມີເກດເວຕອບ. ໂທລະສັບຕ້ອງໃຊ້ Wi-Fi ດຽວກັນກັບເກດເວ ແລະ ແອັບຕ້ອງເຂົ້າເຖິງເຄືອຂ່າຍພາຍໃນໄດ້.',
  'gateway.tcpDisconnected': 'ຕັດການເຊື່ອມຕໍ່ກັບເກດເວໃນເຮືອນແລ້ວ.',
  connectingDeviceGetData: 'ກຳລັງຊອກຫາເກດເວ. ກະລຸນາລໍຖ້າຈັກໜ້ອຍ.',
  configRestoreDeviceSuccess: 'ອຸປະກອນກັບມາຢູ່ໃນເຮືອນຂອງທ່ານແລ້ວ.',
};

import type { en } from './en';

export const lo: Partial<Record<keyof typeof en, string>> = {
  'bluetooth.turnOn': 'ກະລຸນາເປີດບລູທູດເພື່ອໃຊ້ງານ.',
  'bluetooth.connectFailed': 'ເຊື່ອມຕໍ່ກັບ %{deviceName} ບໍ່ສຳເລັດ',
  'bluetooth.notConnected': 'ອຸປະກອນບໍ່ໄດ້ເຊື່ອມຕໍ່',
  'bluetooth.lockLost': 'ຂາດການເຊື່ອມຕໍ່ກັບກຸນແຈ. ກຳລັງເຊື່ອມຕໍ່ຄືນ, ກະລຸນາລໍຖ້າ.',
  'bluetooth.lockLinked': 'ເຊື່ອມຕໍ່ກັບກຸນແຈແລ້ວ',
  'bluetooth.turnOnToScan': 'ກະລຸນາເປີດບລູທູດເພື່ອຊອກຫາອຸປະກອນໃກ້ຄຽງ',
  'door.permissionNearDevice': 'ກະລຸນາອະນຸຍາດໃຫ້ແອັບຊອກຫາອຸປະກອນໃກ້ຄຽງ',
  switchEnableBleFail: 'ບໍ່ພົບກຸນແຈຢູ່ໃກ້. ປຸກກຸນແຈໃຫ້ຕື່ນ, ຖືໂທລະສັບໃຫ້ໃກ້ ແລະ ລອງໃໝ່.',
  connectSmokeSensorError: 'ບໍ່ພົບເຊັນເຊີຢູ່ໃກ້. ກົດປຸ່ມຂອງເຊັນເຊີ, ຖືໂທລະສັບໃຫ້ໃກ້ ແລະ ລອງໃໝ່.',
};

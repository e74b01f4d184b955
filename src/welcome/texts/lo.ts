import type { en } from './en';

export const lo: typeof en = {
  'onboarding.remote': 'ເຮືອນທັງຫຼັງຢູ່ໃນມືທ່ານ',
  'onboarding.remoteDescription': 'ເປີດປິດໄຟ, ປະຕູ ແລະ ອຸປະກອນຕ່າງໆ ຈາກໂຊຟາ ຫຼື ຈາກທຸກບ່ອນໃນໂລກ.',
  'onboarding.timer': 'ຕົງເວລາ ທຸກຄັ້ງ',
  'onboarding.timerDescription': 'ຕັ້ງເວລາພຽງເທື່ອດຽວ ແລ້ວອຸປະກອນຈະເປີດ ແລະ ປິດເອງ.',
  'onboarding.scene': 'ແຕະເທື່ອດຽວ ທັງເຮືອນ',
  'onboarding.sceneDescription': 'ເຂົ້ານອນ, ອອກຈາກເຮືອນ, ເບິ່ງໜັງ: ສາກດຽວຕັ້ງທຸກອຸປະກອນພ້ອມກັນ.',
  'permission.permission': 'ການອະນຸຍາດ',
  'permission.introduction': 'ແຕະແຕ່ລະແຖວເພື່ອອະນຸຍາດ. ທ່ານປ່ຽນໄດ້ທຸກເວລາໃນການຕັ້ງຄ່າຂອງໂທລະສັບ.',
  'permission.location': 'ສະຖານທີ່',
  'permission.bluetooth': 'Bluetooth',
  'permission.requestLocation': 'ອະນຸຍາດສະຖານທີ່',
  'permission.requestBluetooth': 'ອະນຸຍາດ Bluetooth',
  'permission.granted': 'ອະນຸຍາດແລ້ວ',
  'permission.notGranted': 'ຍັງບໍ່ອະນຸຍາດ',
  'permission.locationDescription':
    'ກະລຸນາອະນຸຍາດສະຖານທີ່ແບບລະອຽດໃນການຕັ້ງຄ່າ. ຖ້າບໍ່ດັ່ງນັ້ນ ແອັບຈະບໍ່ຮູ້ວ່າໂທລະສັບໃຊ້ Wi-Fi ໃດ ແລະ ຊອກຫາອຸປະກອນໃໝ່ບໍ່ໄດ້.',
  'permission.bluetoothDescription':
    'ກະລຸນາອະນຸຍາດ Bluetooth ໃນການຕັ້ງຄ່າ ເພື່ອໃຫ້ແອັບຊອກຫາ ແລະ ຄວບຄຸມອຸປະກອນທີ່ຢູ່ໃກ້.',
};

import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  'camera.vizoError.devAlready': 'ກ້ອງນີ້ຖືກເພີ່ມແລ້ວ.',
  'camera.vizoError.devOffline': 'ກ້ອງອອບລາຍຢູ່. ກະລຸນາກວດໄຟ ແລະ ເຄືອຂ່າຍ.',
  'camera.vizoError.devDeleteFail': 'ບໍ່ສາມາດລຶບກ້ອງໄດ້. ກະລຸນາລອງໃໝ່.',
  'camera.vizoError.devEditFail': 'ບໍ່ສາມາດປ່ຽນການຕັ້ງຄ່າກ້ອງໄດ້. ກະລຸນາລອງໃໝ່.',
  'camera.vizoError.devUuidFail': 'ລະຫັດກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devUsernameFail': 'ຊື່ຜູ້ໃຊ້ຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devPasswordFail': 'ລະຫັດຜ່ານຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devPortFail': 'ພອດຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devExtFail': 'ຂໍ້ມູນເພີ່ມເຕີມຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devIpFail': 'ທີ່ຢູ່ IP ຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devNotExit': 'ບໍ່ມີກ້ອງນີ້.',
  'camera.vizoError.devNotUnique': 'ມີຫຼາຍກ້ອງທີ່ໃຊ້ລະຫັດນີ້.',
  'camera.vizoError.devMaxLimit': 'ບັນຊີນີ້ເພີ່ມກ້ອງອີກບໍ່ໄດ້.',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd': 'ກ້ອງນີ້ເປັນຂອງບັນຊີອື່ນ. ໃຫ້ເຈົ້າຂອງແບ່ງປັນ.',
  'camera.vizoError.missingDeviceToken': 'ບໍ່ມີລະຫັດຢືນຢັນຂອງກ້ອງ. ກະລຸນາຕັ້ງຄ່າໃໝ່.',
  'camera.vizoError.devPidFail': 'ບໍ່ຮູ້ຈັກປະເພດກ້ອງນີ້.',
  'camera.vizoError.notSupport': 'ບໍ່ຮອງຮັບກ້ອງນີ້.',
};

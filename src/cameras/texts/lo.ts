import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  'camera.noCloudAccount': 'ຜູ້ຮັບຍັງບໍ່ມີບັນຊີກ້ອງ ແລະ ສ້າງບໍ່ໄດ້.',
  'camera.vizoError.devAlready': 'ກ້ອງນີ້ຖືກເພີ່ມແລ້ວ.',
  'camera.vizoError.devOffline': 'ກ້ອງອອບລາຍຢູ່. ກະລຸນາກວດເບິ່ງໄຟ ແລະ ເຄືອຂ່າຍຂອງກ້ອງ.',
  'camera.vizoError.devDeleteFail': 'ລຶບກ້ອງບໍ່ໄດ້. ກະລຸນາລອງໃໝ່.',
  'camera.vizoError.devEditFail': 'ປ່ຽນການຕັ້ງຄ່າຂອງກ້ອງບໍ່ໄດ້. ກະລຸນາລອງໃໝ່.',
  'camera.vizoError.devUuidFail': 'ລະຫັດກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devUsernameFail': 'ຊື່ຜູ້ໃຊ້ຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devPasswordFail': 'ລະຫັດຜ່ານຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devPortFail': 'ພອດຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devExtFail': 'ເພີ່ມກ້ອງບໍ່ໄດ້. ກະລຸນາລອງໃໝ່.',
  'camera.vizoError.devIpFail': 'ທີ່ຢູ່ IP ຂອງກ້ອງບໍ່ຖືກຕ້ອງ.',
  'camera.vizoError.devNotExit': 'ບໍ່ມີກ້ອງນີ້.',
  'camera.vizoError.devNotUnique': 'ມີຫຼາຍກ້ອງທີ່ໃຊ້ລະຫັດນີ້.',
  'camera.vizoError.devMaxLimit': 'ບັນຊີນີ້ມີກ້ອງເຕັມຈຳນວນແລ້ວ.',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd': 'ກ້ອງນີ້ເປັນຂອງບັນຊີອື່ນ. ກະລຸນາຂໍໃຫ້ເຈົ້າຂອງແບ່ງປັນ.',
  'camera.vizoError.missingDeviceToken': 'ຢືນຢັນກ້ອງບໍ່ໄດ້. ກະລຸນາຕັ້ງຄ່າກ້ອງຄືນໃໝ່.',
  'camera.vizoError.devPidFail': 'ແອັບບໍ່ຮູ້ຈັກກ້ອງປະເພດນີ້.',
  'camera.vizoError.notSupport': 'ແອັບຍັງບໍ່ຮອງຮັບກ້ອງນີ້.',
};

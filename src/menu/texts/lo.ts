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

  // the menu
  menu: 'ເມນູ',
  shareDeviceManager: 'ອຸປະກອນທີ່ແບ່ງປັນ',
  shareMultipleDevices: 'ແບ່ງປັນຫຼາຍອຸປະກອນ',
  groupFamily: 'ກຸ່ມກັນຂະໂມຍ',
  'RFcenter.groupRfTeam': 'ກຸ່ມສູນ RF',
  scanQRScreen: 'ຮັບອຸປະກອນດ້ວຍ QR',
  moveDevice: 'ຍ້າຍອຸປະກອນ',
  changeWifi: 'ປ່ຽນ Wi-Fi ຂອງອຸປະກອນ',
  updateStairSensors: 'ອັບເດດເຊັນເຊີຂັ້ນໄດ',
  'Premium.optimalElectricTitle': 'ປະຢັດໄຟຟ້າ',
  collectionWidgetScreen: 'ວິດເຈັດສາກ',
  howToUse: 'ຄູ່ມືການນຳໃຊ້',
  qrScanInfoDevice: 'ຄົ້ນຫາຂໍ້ມູນອຸປະກອນດ້ວຍ QR',
  feedback_support: 'ຄຳຄິດເຫັນ ແລະ ການຊ່ວຍເຫຼືອ',
  'rateApp.rateAppTitle': 'ໃຫ້ຄະແນນແອັບ',
  logout: 'ອອກຈາກລະບົບ',
  logoutMessage: 'ທ່ານຕ້ອງການອອກຈາກລະບົບບໍ? ອຸປະກອນຂອງທ່ານຍັງເຮັດວຽກຕໍ່ໄປ.',

  // settings
  darkTheme: 'ຮູບແບບ',
  system: 'ຕາມໂທລະສັບ',
  lightMode: 'ແຈ້ງ',
  darkMode: 'ມືດ',
  settingVibrate: 'ສັ່ນເມື່ອສັ່ງງານ',
  suggestAutomations: 'ສາກທີ່ໃຊ້ເລື້ອຍໆໃນໜ້າຫຼັກ',
  titleShowMultipleCamera: 'ແທັບເບິ່ງຫຼາຍກ້ອງ',
  showWifiStrength: 'ຄວາມແຮງ Wi-Fi ເທິງອຸປະກອນ',
  showLunarDay: 'ວັນທີຈັນທະຄະຕິໃນໜ້າຫຼັກ',

  // the country of a new account
  selectCountryTitle: 'ທ່ານຢູ່ປະເທດໃດ?',
  selectCountryText: 'ປະເທດກຳນົດພາສາຂອງແອັບ ແລະ ວິທີທີ່ພວກເຮົາສົ່ງລະຫັດຢືນຢັນໃຫ້ທ່ານ.',

  settingLanguage: 'ພາສາຂອງແອັບ',

  // the profile
  profile: 'ໂປຣໄຟລ໌',
  notEntered: 'ຍັງບໍ່ໄດ້ປ້ອນ',
  changeName: 'ປ່ຽນຊື່',
  changePassword: 'ປ່ຽນລະຫັດຜ່ານ',
  oldPass: 'ລະຫັດຜ່ານເກົ່າ',
  passWordError: 'ລະຫັດຜ່ານໃໝ່ ແລະ ລະຫັດທີ່ປ້ອນຄືນບໍ່ຄືກັນ.',
  loginHistory: 'ປະຫວັດການເຂົ້າສູ່ລະບົບ',
  changePicture: 'ປ່ຽນຮູບ',
  choosePicture: 'ເລືອກຮູບ',
  takePicture: 'ຖ່າຍຮູບ',
  cameraNotAllowed: 'ກະລຸນາອະນຸຍາດກ້ອງໃນການຕັ້ງຄ່າຂອງໂທລະສັບເພື່ອຖ່າຍຮູບ.',
  sharedDemoAccount: 'ນີ້ແມ່ນບັນຊີທົດລອງທີ່ທຸກຄົນໃຊ້ຮ່ວມກັນ. ເຂົ້າສູ່ລະບົບດ້ວຍບັນຊີຂອງທ່ານເພື່ອປ່ຽນແປງ.',
  deleteAccount: 'ລຶບບັນຊີ',
  deleteAccountMessage: 'ບັນຊີຈະຖືກປິດຖາວອນ ແລະ ທ່ານຈະເຂົ້າເຖິງເຮືອນ ແລະ ອຸປະກອນບໍ່ໄດ້ອີກ. ກັບຄືນບໍ່ໄດ້.',
};

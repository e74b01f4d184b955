import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  detailDevice: 'ຂໍ້ມູນອຸປະກອນ',
  generalInformation: 'ຂໍ້ມູນທົ່ວໄປ',
  deleteDevice: 'ລຶບອຸປະກອນ',
  renameDevice: 'ປ່ຽນຊື່ອຸປະກອນ',
  deviceName: 'ຊື່ອຸປະກອນ',
  selectIcon: 'ເລືອກໄອຄອນ',
  sharesub: 'ແບ່ງປັນກັບ %{num} ຄົນ',
  timer: 'ຕັ້ງເວລາ',
  timersub: 'ຕັ້ງແລ້ວ %{num}',
  'buoy.functionOnlyRunWhenModeAuto': 'ເມື່ອລູກລອຍຄວບຄຸມຢູ່ ປໍ້າຈະບໍ່ຮັບການຕັ້ງເວລາ. ກະລຸນາປິດໂໝດອັດຕະໂນມັດກ່ອນ.',
  shotcut: 'ເພີ່ມໃສ່ໜ້າຈໍຫຼັກ',
  notifyDeviceOff: 'ບອກຂ້ອຍເມື່ອອອບລາຍ',

  // what has happened to it
  doorHistory: 'ປະຫວັດ',
  subDoorHistory: 'ສິ່ງທີ່ເກີດຂຶ້ນ ແລະ ເວລາໃດ',
  noDoorHistory: 'ຍັງບໍ່ມີຫຍັງເກີດຂຶ້ນ.',

  // what is known of a device
  production: 'ຜູ້ຜະລິດ',
  wifi: 'Wi-Fi',
  deviceIP: 'ທີ່ຢູ່ IP',
  deviceTypeTitle: 'ປະເພດອຸປະກອນ',
  deviceId: 'ລະຫັດອຸປະກອນ',
  'infoDevice.activationDate': 'ໃຊ້ຕັ້ງແຕ່',
  deviceNoActive: 'ຍັງບໍ່ໄດ້ໃຊ້',
  timeCreate: 'ເພີ່ມເມື່ອ',
  'infoDevice.warrantyTime': 'ຮັບປະກັນ',
  'extendedWarrantySetting.timeWarranty': '%{monthmain}, ຕໍ່ເພີ່ມ %{monthextra} ເດືອນ',
  'infoDevice.owner': 'ເຈົ້າຂອງ',
  'infoDevice.ownerYou': 'ທ່ານ',
  'infoDevice.shared': 'ແບ່ງປັນ',
  'infoDevice.sharedEmpty': 'ຍັງບໍ່ໄດ້ແບ່ງປັນ',
  'infoDevice.errorLoadData': 'ບໍ່ສາມາດໂຫຼດລາຍຊື່ຜູ້ທີ່ມີອຸປະກອນນີ້.',
  'infoDevice.noWifi': 'ຍັງບໍ່ໄດ້ເຊື່ອມຕໍ່ Wi-Fi',
  'infoDevice.changeIcon': 'ປ່ຽນໄອຄອນ',
  'infoDevice.icon': 'ໄອຄອນ %{number}',
  'infoDevice.linkQr': 'ເຊື່ອມໂຍງ QR',
  'infoDevice.noShortcut': 'ໜ້າຈໍຫຼັກຂອງໂທລະສັບນີ້ບໍ່ຮັບທາງລັດ.',
  'infoDevice.startBluetooth': 'ເຊື່ອມຕໍ່ຜ່ານ Bluetooth',
  'infoDevice.endBluetooth': 'ຕັດການເຊື່ອມຕໍ່ Bluetooth',

  // stair sensors
  linkSwitchText: 'ສະວິດທີ່ເຊື່ອມໂຍງ',
  'infoDevice.linkedSwitches': '%{num} ອຸປະກອນ',
  descriptionGetInfoPv41: 'ຍ່າງຜ່ານເຊັນເຊີເພື່ອປຸກມັນ ແລ້ວຖືໂທລະສັບໄວ້ໃກ້ໆ.',
};

import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {
  // doors
  'ocsSensor.status': 'ປະຕູ',
  'ocsSensor.open': 'ເປີດຢູ່',
  'ocsSensor.close': 'ປິດແລ້ວ',
  warningClose: 'ເຕືອນເມື່ອປະຕູເປີດຄ້າງ',
  'ocsSensor.warningCloseDoorMessage': 'ຫຼັງຈາກ %{minute} ນາທີ %{second} ວິນາທີ',
  'ocsSensor.warningCloseDoorMessageWithoutMinute': 'ຫຼັງຈາກ %{second} ວິນາທີ',
  notifyDoor: 'ແຈ້ງເມື່ອປະຕູເປີດ',
  ring: 'ສຽງເຕືອນຂອງເຊັນເຊີ',
  offBell: 'ປິດສຽງເຕືອນ',
  onBell: 'ເປີດສຽງເຕືອນ',

  // motion
  'mosSensor.status': 'ການເຄື່ອນໄຫວ',
  'state.sos': 'ມີຄົນກົດປຸ່ມ SOS',
  'state.rings': 'ມີຄົນກົດກະດິ່ງ',
  'mosSensor.mode': 'ແສງ',
  'mosSensor.modeDark': 'ມືດ',
  'mosSensor.modeLight': 'ແຈ້ງ',

  // temperature and humidity
  temperatureTab: 'ອຸນຫະພູມ %{temp}°C',
  humidityTab: 'ຄວາມຊຸ່ມ %{humidity}%',
  aroundTemp: 'ອຸນຫະພູມໃນຫ້ອງ',
  aroundHumidity: 'ຄວາມຊຸ່ມໃນຫ້ອງ',

  // smoke
  'smokeSensor.status': 'ຄວັນ',
  'smokeSensor.smoke': 'ມີຄວັນ!',
  'smokeSensor.noSmoke': 'ບໍ່ມີຄວັນ',
  'smokeSensor.turnOffBell': 'ປິດສຽງເຕືອນໄພ',
  'smokeSensor.turnOffBellSuccess': 'ປິດສຽງເຕືອນແລ້ວ.',
  'smokeSensor.notify': 'ແຈ້ງເມື່ອມີຄວັນ',

  // anti-theft alarms
  antiTheftMode: 'ກັນຂະໂມຍ',
  guestNotificationMode: 'ແຈ້ງແຂກມາ',
  'thief.siren': 'ໄຊເຣນ',
  'thief.led': 'ໄຟຂອງອຸປະກອນ',
  'thief.mode': 'ໂໝດການເຮັດວຽກ',
  'thief.turnOffSiren': 'ປິດສຽງເຕືອນໄພ',
  'thief.sensor': 'ເຊັນເຊີການເຄື່ອນໄຫວ',
  receiveNotify: 'ຮັບການແຈ້ງເຕືອນ',
  sound: 'ສຽງ',
  high: 'ສູງ',
  low: 'ຕໍ່າ',
  turnOffSensorText: 'ປິດເຊັນເຊີ',
  'thief.start': 'ແຕ່',
  'thief.stop': 'ຮອດ',

  // pumps
  'buoy.modeAutomatic': 'ສູບນໍ້າອັດຕະໂນມັດ',
  'buoy.bottomTank': 'ຖັງລຸ່ມ',
  'buoy.stillWater': 'ຍັງມີນໍ້າ',
  'buoy.emptyWater': 'ນໍ້າໝົດ',
  'buoy.pump': 'ກໍາລັງສູບ',
  'buoy.stopPump': 'ບໍ່ໄດ້ສູບ',

  // radio hubs and devices
  'RFcenter.smokeDetection': 'ມີຄວັນ!',
  'RFcenter.noSmokeDetected': 'ບໍ່ມີຄວັນ',
  turnBellStatus: 'ກະດິ່ງປະຕູ',
  volume: 'ລະດັບສຽງ',
  soundLow: 'ເບົາ',
  soundGeneral: 'ປານກາງ',
  soundLoud: 'ດັງ',
  soundHuge: 'ດັງຫຼາຍ',
  alertSound: 'ສຽງ',
  'RFcenter.addDevice': 'ເພີ່ມອຸປະກອນ RF',
};

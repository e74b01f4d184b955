import type { en } from './en';

export const lo: { [key in keyof typeof en]: string } = {
  warningDeleteDevice: 'ທ່ານຕ້ອງການລຶບອຸປະກອນນີ້ບໍ?',
  warningDeleteDeviceWithName: 'ທ່ານຕ້ອງການລຶບ “%{deviceName}” ບໍ?',
  maxTextInput: 'ຂໍ້ຄວາມຍາວເກີນໄປ ຈຶ່ງຖືກຕັດໃຫ້ສັ້ນລົງ.',
  dataEmpty: 'ຍັງບໍ່ມີຂໍ້ມູນ',
  searchCountry: 'ຄົ້ນຫາປະເທດ',
  chooseCountry: 'ເລືອກປະເທດ',
  scrollToEnd: 'ເລື່ອນລົງໄປທ້າຍສຸດ',
  'search.hint': 'ຄົ້ນຫາ...',
  'search.none': 'ບໍ່ພົບຜົນລັບ',
  'slider.brightness': 'ຄວາມສະຫວ່າງ',
  'slider.colorTemperature': 'ອຸນຫະພູມສີ',
  'search.clear': 'ລຶບຂໍ້ຄວາມຄົ້ນຫາ',
  'password.show': 'ສະແດງລະຫັດຜ່ານ',
  'password.hide': 'ເຊື່ອງລະຫັດຜ່ານ',
};

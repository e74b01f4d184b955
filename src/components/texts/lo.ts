import type { en } from './en';

export const lo: { [key in keyof typeof en]: string } = {
  warningDeleteDevice: 'ທ່ານຕ້ອງການລຶບອຸປະກອນນີ້ບໍ?',
  warningDeleteDeviceWithName: 'ທ່ານຕ້ອງການລຶບ “%{deviceName}” ບໍ?',
  maxTextInput: 'ຂໍ້ຄວາມຍາວເກີນໄປ ຈຶ່ງຖືກຕັດໃຫ້ສັ້ນລົງ.',
  dataEmpty: 'ຍັງບໍ່ມີຂໍ້ມູນ',
  searchCountry: 'ຄົ້ນຫາປະເທດ',
  chooseCountry: 'ເລືອກປະເທດ',
  scrollToEnd: 'ເລື່ອນລົງໄປທ້າຍສຸດ',
  searchHint: 'ຄົ້ນຫາ...',
  noResult: 'ບໍ່ພົບຜົນລັບ',
  brightness: 'ຄວາມສະຫວ່າງ',
  colorTemperature: 'ອຸນຫະພູມສີ',
  clearSearch: 'ລຶບຂໍ້ຄວາມຄົ້ນຫາ',
};

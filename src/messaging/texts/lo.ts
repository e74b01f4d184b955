export const lo = {
  fromSystem: 'ຂ່າວ',
  fromDevice: 'ກິດຈະກຳ',
  filter: 'ສະແດງສະເພາະ',
  notifyShare: 'ແບ່ງປັນ',
  notifyDelete: 'ລຶບແລ້ວ',
  notifyConfig: 'ຕັ້ງຄ່າຄືນໃໝ່',
  notifyOther: 'ອື່ນໆ',
  noTitle: 'ບໍ່ມີຫົວຂໍ້',
  readNow: 'ອ່ານດຽວນີ້',
  'notice.unread': 'ຍັງບໍ່ໄດ້ອ່ານ',
  'notice.deviceNotHere': 'ອຸປະກອນນີ້ບໍ່ຢູ່ໃນເຮືອນທີ່ກຳລັງສະແດງ.',
};

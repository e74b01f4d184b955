export const lo = {
  selectCollection: 'ເລືອກສາກ',
  noCollection: 'ເຮືອນນີ້ຍັງບໍ່ມີສາກ.',
  'collection.ofOldVersion': '“%{name}” ຖືກສ້າງດ້ວຍແອັບເວີຊັນເກົ່າ ຈຶ່ງຍັງເລີ່ມຈາກບ່ອນນີ້ບໍ່ໄດ້.',
};

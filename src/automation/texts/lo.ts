export const lo = {
  selectCollection: 'ເລືອກສາກ',
  noCollection: 'ເຮືອນນີ້ຍັງບໍ່ມີສາກ.',
  activeCollectionSuccess: 'ສາກກຳລັງເຮັດວຽກ.',
  activeCollectionFail: 'ບໍ່ສາມາດສົ່ງຄຳສັ່ງໄປຫາທຸກອຸປະກອນຂອງສາກນີ້ໄດ້.',
};

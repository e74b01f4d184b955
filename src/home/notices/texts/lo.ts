export const lo = {
  // what waits for the user, behind its number
  deviceSharing: 'ອຸປະກອນທີ່ແບ່ງປັນ',
  'shareSwitch.one': 'ອຸປະກອນລໍຖ້າທ່ານຮັບ',
  shareSwitch: 'ອຸປະກອນລໍຖ້າທ່ານຮັບ',
  shareHouse: 'ເຮືອນທີ່ແບ່ງປັນ',
  'shareHouses.one': 'ເຮືອນລໍຖ້າທ່ານຮັບ',
  shareHouses: 'ເຮືອນລໍຖ້າທ່ານຮັບ',
  'ownershipReceive.one': 'ເຮືອນຖືກໂອນໃຫ້ທ່ານ',
  'ownershipReceive.several': 'ເຮືອນຖືກໂອນໃຫ້ທ່ານ',
  'invitationJoinGroup.one': 'ຄຳເຊີນເຂົ້າກຸ່ມກັນລັກ',
  invitationJoinGroup: 'ຄຳເຊີນເຂົ້າກຸ່ມກັນລັກ',
  'inventedRfGroup.one': 'ຄຳເຊີນເຂົ້າກຸ່ມສູນ RF',
  inventedRfGroup: 'ຄຳເຊີນເຂົ້າກຸ່ມສູນ RF',
  warrantyTime: 'ການຮັບປະກັນ',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty': '1 ອຸປະກອນສາມາດຕໍ່ການຮັບປະກັນໄດ້',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty': '%{num} ອຸປະກອນສາມາດຕໍ່ການຮັບປະກັນໄດ້',

  // firmware
  'updateFw.title': 'ອັບເດດ',
  'updateFw.oneDeviceCanUpdate': '1 ອຸປະກອນສາມາດອັບເດດໄດ້',
  'updateFw.numDeviceCanUpdate': '%{num} ອຸປະກອນສາມາດອັບເດດໄດ້',
  'sensorNeedUpdate.one': 'ເຊັນເຊີຂັ້ນໄດສາມາດອັບເດດໄດ້',
  sensorNeedUpdate: 'ເຊັນເຊີຂັ້ນໄດສາມາດອັບເດດໄດ້',
};

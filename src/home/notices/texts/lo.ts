import type { en } from './en';

export const lo: typeof en = {
  // pending notices
  deviceSharing: 'ອຸປະກອນທີ່ແບ່ງປັນໃຫ້ທ່ານ',
  'shareSwitch.one': '%{num} ອຸປະກອນລໍຖ້າທ່ານຮັບ',
  shareSwitch: '%{num} ອຸປະກອນລໍຖ້າທ່ານຮັບ',
  shareHouse: 'ເຮືອນທີ່ແບ່ງປັນໃຫ້ທ່ານ',
  'shareHouses.one': '%{num} ເຮືອນລໍຖ້າທ່ານຮັບ',
  shareHouses: '%{num} ເຮືອນລໍຖ້າທ່ານຮັບ',
  'ownershipReceive.one': '%{num} ເຮືອນລໍຖ້າທ່ານຮັບເປັນເຈົ້າຂອງ',
  'ownershipReceive.several': '%{num} ເຮືອນລໍຖ້າທ່ານຮັບເປັນເຈົ້າຂອງ',
  invitation: 'ຄຳເຊີນ',
  'invitationJoinGroup.one': '%{num} ຄຳເຊີນເຂົ້າກຸ່ມກັນຂະໂມຍ',
  invitationJoinGroup: '%{num} ຄຳເຊີນເຂົ້າກຸ່ມກັນຂະໂມຍ',
  'inventedRfGroup.one': '%{num} ຄຳເຊີນເຂົ້າກຸ່ມສູນ RF',
  inventedRfGroup: '%{num} ຄຳເຊີນເຂົ້າກຸ່ມສູນ RF',
  warrantyTime: 'ການຮັບປະກັນ',
  'extendedWarrantySetting.oneDeviceCanExtendedWarranty': '1 ອຸປະກອນສາມາດຕໍ່ການຮັບປະກັນໄດ້',
  'extendedWarrantySetting.numDeviceCanExtendedWarranty': '%{num} ອຸປະກອນສາມາດຕໍ່ການຮັບປະກັນໄດ້',

  // firmware
  'updateFw.title': 'ອັບເດດ',
  'updateFw.oneDeviceCanUpdate': '1 ອຸປະກອນສາມາດອັບເດດໄດ້',
  'updateFw.numDeviceCanUpdate': '%{num} ອຸປະກອນສາມາດອັບເດດໄດ້',
  'sensorNeedUpdate.one': '%{num} ເຊັນເຊີຂັ້ນໄດສາມາດອັບເດດໄດ້',
  sensorNeedUpdate: '%{num} ເຊັນເຊີຂັ້ນໄດສາມາດອັບເດດໄດ້',
};

export const lo = {
  messageNotifyEnergyMeasure: 'ໝົດເດືອນແລ້ວ. ທ່ານຮູ້ບໍ່ວ່າເຮືອນຂອງທ່ານໃຊ້ໄຟຟ້າໄປເທົ່າໃດ? ເບິ່ງວ່າປະຢັດໄດ້ຢູ່ໃສ.',
};

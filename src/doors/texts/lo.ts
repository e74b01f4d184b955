export const lo = {
  'gate.txtRunningCmd': 'ກົດ “%{name}”',
  'door.errorTimeout': 'ໝົດເວລາ. ກະລຸນາລອງໃໝ່.',
  'door.errorMaximum': 'ຣີໂມດເຕັມແລ້ວ. ກະລຸນາລຶບອອກກ່ອນ.',
  'door.errorNotFound': 'ບໍ່ພົບ.',
  'door.errorFormatData': 'ປະຕູບໍ່ເຂົ້າໃຈຄຳສັ່ງ.',
  'door.errorNoPermission': 'ປະຕູປະຕິເສດຄຳສັ່ງນີ້.',
  'door.errorExisted': 'ຣີໂມດນີ້ຖືກເພີ່ມແລ້ວ.',
};

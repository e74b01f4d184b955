export const lo = {
  'videos.cannotPlay': 'ຫຼິ້ນວິດີໂອນີ້ບໍ່ໄດ້.',
  'videos.ago.second': '%{count} ວິນາທີກ່ອນ',
  'videos.ago.minute': '%{count} ນາທີກ່ອນ',
  'videos.ago.hour': '%{count} ຊົ່ວໂມງກ່ອນ',
  'videos.ago.day': '%{count} ມື້ກ່ອນ',
  'videos.ago.week': '%{count} ອາທິດກ່ອນ',
  'videos.ago.month': '%{count} ເດືອນກ່ອນ',
  'videos.ago.year': '%{count} ປີກ່ອນ',
};

import type { en } from './en';

export const lo: typeof en = {
  'comments.count': '%{num} ຄວາມຄິດເຫັນ',
  'comments.none': 'ຍັງບໍ່ມີຄວາມຄິດເຫັນ',
  'comments.beFirst': 'ມາເປັນຄົນທຳອິດທີ່ສະແດງຄວາມຄິດເຫັນ!',
  'comments.loadingMore': 'ກຳລັງໂຫຼດຄວາມຄິດເຫັນເພີ່ມ…',
  'comments.end': 'ໝົດຄວາມຄິດເຫັນແລ້ວ',
  'comments.showReplies': 'ເບິ່ງ %{num} ຄຳຕອບ',
  'comments.hideReplies': 'ເຊື່ອງຄຳຕອບ',
  'comments.reply': 'ຕອບ',
  'comments.replyTo': 'ຕອບ %{name}',
  'comments.cancelReply': 'ບໍ່ຕອບ',
  'comments.write': 'ຂຽນຄວາມຄິດເຫັນ…',
  'comments.actions': 'ຄວາມຄິດເຫັນຂອງທ່ານ',
  'comments.delete': 'ລຶບຄວາມຄິດເຫັນ',
  'comments.deleteText': 'ທ່ານຕ້ອງການລຶບຄວາມຄິດເຫັນນີ້ແທ້ບໍ?',
};

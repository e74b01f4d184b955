export const lo = {
  'comments.count': '%{num} ຄວາມຄິດເຫັນ',
};

export const ja = {
  'comments.count': 'コメント%{num}件',
};

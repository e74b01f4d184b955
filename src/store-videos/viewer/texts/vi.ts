export const vi = {
  'comments.count': '%{num} bình luận',
};

export const vi = {
  'collection.ofOldVersion':
    '“%{name}” được tạo bằng phiên bản ứng dụng cũ nên chưa thể chạy từ đây.',
};

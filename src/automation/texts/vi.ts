export const vi = {
  selectCollection: 'Chọn ngữ cảnh',
  noCollection: 'Nhà này chưa có ngữ cảnh nào.',
  'collection.ofOldVersion':
    '“%{name}” được tạo bằng phiên bản ứng dụng cũ nên chưa thể chạy từ đây.',
};

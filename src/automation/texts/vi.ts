export const vi = {
  selectCollection: 'Chọn ngữ cảnh',
  noCollection: 'Nhà này chưa có ngữ cảnh nào.',
  activeCollectionSuccess: 'Ngữ cảnh đang chạy.',
  activeCollectionFail: 'Không gửi được lệnh đến tất cả thiết bị của ngữ cảnh này.',
};

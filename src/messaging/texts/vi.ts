import type { en } from './en';

export const vi: typeof en = {
  notifyCenter: 'Trung tâm thông báo',
  fromSystem: 'Tin mới',
  fromDevice: 'Hoạt động',
  filter: 'Chỉ hiển thị',
  notifyShare: 'Chia sẻ',
  notifyDelete: 'Đã xoá',
  notifyConfig: 'Cấu hình lại',
  notifyOther: 'Thông báo khác',
  noTitle: 'Không có tiêu đề',
  readNow: 'Đọc ngay',
  'notice.unread': 'chưa đọc',
  'notice.deviceNotHere': 'Thiết bị này không thuộc nhà đang hiển thị.',
};

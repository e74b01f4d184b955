import type { en } from './en';

export const vi: typeof en = {
  fromSystem: 'Tin mới',
  fromDevice: 'Hoạt động',
  filter: 'Chỉ hiển thị',
  notifyShare: 'Chia sẻ',
  notifyDelete: 'Đã xoá',
  notifyConfig: 'Cài đặt lại',
  notifyOther: 'Khác',
  noTitle: 'Không có tiêu đề',
  readNow: 'Đọc ngay',
  'notice.unread': 'chưa đọc',
  'notice.deviceNotHere': 'Thiết bị này không thuộc nhà đang hiển thị.',
};

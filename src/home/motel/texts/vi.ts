import type { en } from './en';

export const vi: typeof en = {
  clickToChangeCoverPhoto: 'Đổi ảnh hiển thị ở đầu màn hình chính',
  'motel.arrangeRoom': 'Sắp xếp phòng trọ',
  'motel.product': 'Công tơ cho phòng trọ',
};

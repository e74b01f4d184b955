import type { en } from './en';

export const vi: typeof en = {
  'landing.detail': 'Chi tiết',
  'landing.list': 'Danh sách landing page',
  'landing.none': 'Chưa có landing page nào',
  'landing.active': 'Hoạt động',
  'landing.paused': 'Tạm dừng',
};

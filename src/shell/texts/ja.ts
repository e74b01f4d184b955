import type { en } from './en';

export const ja: typeof en = {
  screenNotAvailable: 'このページは、このバージョンのアプリにはまだありません。',
  unread: '新着 %{num} 件',
};

export const ja = {
  screenNotAvailable: 'このページは、このバージョンのアプリにはまだありません。',
  unread: '新着 %{num} 件',
};

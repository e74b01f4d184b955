export const ja = {
  screenNotAvailable: 'このページはこのバージョンのアプリにはありません。',
  unread: '新着 %{num} 件',
};

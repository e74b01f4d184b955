export const ja = {
  notifyCenter: 'お知らせ',
  fromSystem: 'ニュース',
  fromDevice: '履歴',
  filter: '絞り込み',
  notifyShare: '共有',
  notifyDelete: '削除',
  notifyConfig: '再設定',
  notifyOther: 'その他',
  noTitle: 'タイトルなし',
  readNow: '今すぐ読む',
  'notice.unread': '未読',
  'notice.deviceNotHere': 'この機器は表示中の家にはありません。',
};

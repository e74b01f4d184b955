export const ja = {
  clickToChangeCoverPhoto: '上部の写真を選ぶ',
  'user.userDemoCanNotAddDevice':
    'これはデモです。デバイスを追加するには、ご自分のアカウントでログインしてください。',
  'motel.arrangeRoom': '貸部屋の並べ替え',
  'motel.product': '貸部屋用の電気メーター',
};

export const ja = {
  // the day's suggestion: 「オン： 庭のランプ － 7:05」
  suggestDevice: '毎日のタイマーにしますか？',
  suggestOn: 'オン：',
  suggestOff: 'オフ：',
  suggestOpen: '開ける：',
  suggestClose: '閉める：',
  deviceAt: '－',

  // what a device can do
  advancedFeaturesText: '便利な機能',

  // a new device at the top of the home screen
  'ElMeter.titleModal': '電気の使用量をひと目で',
  'ElMeter.messageModal': 'このデバイスが今月測った電力量を、ホーム画面の上部に表示しますか？',
  titleModal: 'ドアの状態をひと目で',
  messageModal: 'ドアの開閉をホーム画面の上部に表示し、そこから操作できるようにしますか？',
};

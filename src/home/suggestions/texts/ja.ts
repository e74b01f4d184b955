import type { en } from './en';

export const ja: typeof en = {
  // the day's suggestion: 「オン： 庭のランプ － 7:05」
  suggestDevice: '毎日のタイマーにしませんか？',
  suggestOn: '%{time}に%{name}をオン',
  suggestOff: '%{time}に%{name}をオフ',
  suggestOpen: '%{time}に%{name}を開く',
  suggestClose: '%{time}に%{name}を閉じる',
  deviceAt: '%{time}に%{name}',

  // what a device can do
  advancedFeaturesText: 'その他の機能',

  // a new device at the top of the home screen
  'ElMeter.titleModal': '電気の使用量をひと目で',
  'ElMeter.messageModal': 'このデバイスが今月測った電力量を、ホーム画面の上部に表示しますか？',
  titleModal: 'ドアの状態をひと目で',
  messageModal: 'ドアの開閉をホーム画面の上部に表示し、そこから操作できるようにしますか？',
  'header.show': '表示する',
};

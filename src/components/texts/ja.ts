import type { en } from './en';

export const ja: { [key in keyof typeof en]: string } = {
  warningDeleteDevice: 'このデバイスを削除しますか？',
  warningDeleteDeviceWithName: '「%{deviceName}」を削除しますか？',
  maxTextInput: '文字数が多すぎるため、短くしました。',
  dataEmpty: 'データがありません',
  searchCountry: '国を検索',
  chooseCountry: '国を選択',
  scrollToEnd: '最後までスクロール',
  'search.hint': '検索...',
  'search.none': '見つかりません',
  'slider.brightness': '明るさ',
  'slider.colorTemperature': '色温度',
  'search.clear': '検索をクリア',
  'password.show': 'パスワードを表示',
  'password.hide': 'パスワードを隠す',
};

import type { en } from './en';

export const ja: typeof en = {
  // Menu entries
  menu: 'メニュー',
  shareDeviceManager: '共有デバイス',
  shareMultipleDevices: '複数のデバイスを共有',
  groupFamily: '防犯グループ',
  'RFcenter.groupRfTeam': 'RFハブグループ',
  scanQRScreen: '共有コードをスキャン',
  moveDevice: 'デバイスを移動',
  changeWifi: 'デバイスのWi-Fiを変更',
  updateStairSensors: '階段センサーを更新',
  'Premium.optimalElectricTitle': '電気を節約',
  collectionWidgetScreen: 'シーンのウィジェット',
  howToUse: '使い方ガイド',
  qrScanInfoDevice: 'QRコードでデバイスを調べる',
  feedback_support: 'ご意見とサポート',
  'rateApp.rateAppTitle': 'アプリを評価',

  // Settings
  darkTheme: '外観',
  system: 'スマートフォンに合わせる',
  lightMode: 'ライト',
  darkMode: 'ダーク',
  settingVibrate: '操作時に振動',
  suggestAutomations: 'ホーム画面のお気に入りシーン',
  bannersOnHome: 'ホーム画面の広告',
  titleShowMultipleCamera: '複数カメラのタブ',
  showWifiStrength: 'デバイスにWi-Fi強度を表示',
  showLunarDay: 'ホーム画面に旧暦を表示',
  settingLanguage: 'アプリの言語',
};

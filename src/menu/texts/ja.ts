import type { en } from './en';

export const ja: typeof en = {
  'onboarding.remote': '家をまるごと手のひらに',
  'onboarding.remoteDescription':
    '照明もドアも家電も、ソファからでも世界のどこからでも操作できます。',
  'onboarding.timer': 'いつも時間どおりに',
  'onboarding.timerDescription':
    '一度タイマーを設定すれば、あとは自動でオンとオフが切り替わります。',
  'onboarding.scene': 'ワンタップで家全体を',
  'onboarding.sceneDescription':
    'おやすみ、外出、映画の夜。シーンひとつで、すべてのデバイスをまとめて設定します。',

  'permission.permission': 'アクセスの許可',
  'permission.introduction':
    '各項目をタップして許可してください。スマートフォンの設定からいつでも変更できます。',
  'permission.location': '位置情報',
  'permission.bluetooth': 'Bluetooth',
  'permission.requestLocation': '位置情報を許可',
  'permission.requestBluetooth': 'Bluetoothを許可',
  'permission.granted': '許可済み',
  'permission.notGranted': '未許可',
  'permission.locationDescription':
    '設定で正確な位置情報を許可してください。許可がないと、接続中のWi-Fiがアプリに伝わらず、新しいデバイスを見つけられません。',
  'permission.bluetoothDescription':
    '近くのデバイスを見つけて操作できるように、設定でBluetoothを許可してください。',

  // the menu
  menu: 'メニュー',
  shareDeviceManager: '共有されたデバイス',
  shareMultipleDevices: '複数のデバイスを共有',
  groupFamily: '防犯グループ',
  'RFcenter.groupRfTeam': 'RFハブグループ',
  scanQRScreen: 'QRコードで受け取る',
  moveDevice: 'デバイスを移動',
  changeWifi: 'デバイスのWi-Fiを変更',
  updateStairSensors: '階段センサーを更新',
  'Premium.optimalElectricTitle': '電気を節約',
  collectionWidgetScreen: 'シーンのウィジェット',
  howToUse: '使い方ガイド',
  qrScanInfoDevice: 'QRコードでデバイスを調べる',
  feedback_support: 'ご意見とサポート',
  'rateApp.rateAppTitle': 'アプリを評価',
  logout: 'ログアウト',
  logoutMessage: 'ログアウトしますか？デバイスはそのまま動き続けます。',

  // settings
  darkTheme: '外観',
  system: 'スマートフォンに合わせる',
  lightMode: 'ライト',
  darkMode: 'ダーク',
  settingVibrate: '操作時に振動',
  suggestAutomations: 'ホーム画面のお気に入りシーン',
  titleShowMultipleCamera: '複数カメラのタブ',
  showWifiStrength: 'デバイスにWi-Fi強度を表示',
  showLunarDay: 'ホーム画面に旧暦を表示',

  // the country of a new account
  selectCountryTitle: 'お住まいの国はどこですか？',
  selectCountryText: '国によって、アプリの言語と認証コードの送信方法が決まります。',

  settingLanguage: 'アプリの言語',

  // the profile
  profile: 'プロフィール',
  notEntered: '未入力',
  changeName: '名前を変更',
  changePassword: 'パスワードを変更',
  oldPass: '現在のパスワード',
  passWordError: '新しいパスワードと確認用の入力が一致しません。',
  loginHistory: 'ログイン履歴',
  changePicture: '写真を変更',
  choosePicture: '写真を選択',
  takePicture: '写真を撮る',
  cameraNotAllowed: '写真を撮るには、スマートフォンの設定でカメラを許可してください。',
  sharedDemoAccount:
    'これはみんなで共有する体験用アカウントです。変更するにはご自分のアカウントでログインしてください。',
  deleteAccount: 'アカウントを削除',
  deleteAccountMessage:
    'アカウントは完全に削除され、ホームとデバイスを使えなくなります。元に戻せません。',
};

import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  detailDevice: 'デバイスの情報',
  generalInformation: '一般情報',
  deleteDevice: 'デバイスを削除',
  renameDevice: 'デバイスの名前を変更',
  deviceName: 'デバイスの名前',
  selectIcon: 'アイコンを選択',
  sharesub: '%{num}人と共有中',
  timer: 'タイマー',
  timersub: '%{num}件設定済み',
  'buoy.functionOnlyRunWhenModeAuto':
    'フロートで動いている間、ポンプはタイマーを使えません。先に自動モードをオフにしてください。',
  shotcut: 'ホーム画面に追加',
  notifyDeviceOff: 'オフラインになったら知らせる',

  // what has happened to it
  doorHistory: '履歴',
  subDoorHistory: 'いつ何が起きたか',
  noDoorHistory: 'まだ何も起きていません。',

  // what is known of a device
  production: 'メーカー',
  wifi: 'Wi-Fi',
  deviceIP: 'IPアドレス',
  deviceTypeTitle: 'デバイスの種類',
  deviceId: 'デバイスID',
  'infoDevice.activationDate': '使用開始日',
  deviceNoActive: '未使用',
  timeCreate: '追加日',
  'infoDevice.warrantyTime': '保証',
  'extendedWarrantySetting.timeWarranty': '%{monthmain}、さらに%{monthextra}か月延長',
  'infoDevice.owner': '所有者',
  'infoDevice.ownerYou': 'あなた',
  'infoDevice.shared': '共有',
  'infoDevice.sharedEmpty': '共有していません',
  'infoDevice.errorLoadData': 'このデバイスを使う人を読み込めませんでした。',
  'infoDevice.noWifi': 'Wi-Fiに接続されていません',
  'infoDevice.changeIcon': 'アイコンを変更',
  'infoDevice.icon': 'アイコン%{number}',
  'infoDevice.linkQr': 'QRコードとリンク',
  'infoDevice.noShortcut': 'このスマートフォンのホーム画面にはショートカットを追加できません。',
  'infoDevice.startBluetooth': 'Bluetoothで接続',
  'infoDevice.endBluetooth': 'Bluetooth接続を終了',

  // stair sensors
  linkSwitchText: 'リンクしたスイッチ',
  'infoDevice.linkedSwitches': '%{num}台',
  descriptionGetInfoPv41: 'センサーの前を通って起こし、スマートフォンを近くに置いてください。',
};

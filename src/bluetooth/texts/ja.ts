import type { en } from './en';

export const ja: Partial<Record<keyof typeof en, string>> = {
  'bluetooth.turnOn': 'ご利用にはBluetoothをオンにしてください。',
  'bluetooth.connectFailed': '%{deviceName}に接続できませんでした',
  'bluetooth.notConnected': 'デバイスが接続されていません',
  'bluetooth.lockLost': 'ロックとの接続が切れました。再接続しています。お待ちください。',
  'bluetooth.lockLinked': 'ロックに接続しました',
  'bluetooth.turnOnToScan': '近くのデバイスを探すにはBluetoothをオンにしてください',
  'door.permissionNearDevice': '近くのデバイスの検出をアプリに許可してください',
  switchEnableBleFail:
    '近くにロックが見つかりません。ロックを起動し、電話を近づけてもう一度お試しください。',
  connectSmokeSensorError:
    '近くにセンサーが見つかりません。センサーのボタンを押し、電話を近づけてもう一度お試しください。',
};

import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  // doors
  'ocsSensor.status': 'ドア',
  'ocsSensor.open': '開いています',
  'ocsSensor.close': '閉じています',
  warningClose: 'ドアの閉め忘れを知らせる',
  'ocsSensor.warningCloseDoorMessage': '%{minute}分%{second}秒後',
  'ocsSensor.warningCloseDoorMessageWithoutMinute': '%{second}秒後',
  notifyDoor: 'ドアが開いたら知らせる',
  ring: 'センサーのサイレン',
  offBell: 'サイレンを切る',
  onBell: 'サイレンを入れる',

  // motion
  'mosSensor.status': '動き',
  'state.sos': 'SOSボタンが押された',
  'state.rings': '呼び鈴が鳴った',
  'mosSensor.mode': '明るさ',
  'mosSensor.modeDark': '暗い',
  'mosSensor.modeLight': '明るい',

  // temperature and humidity
  temperatureTab: '温度 %{temp}°C',
  humidityTab: '湿度 %{humidity}%',
  aroundTemp: '部屋の温度',
  aroundHumidity: '部屋の湿度',

  // smoke
  'smokeSensor.status': '煙',
  'smokeSensor.smoke': '煙を感知！',
  'smokeSensor.noSmoke': '煙なし',
  'smokeSensor.turnOffBell': 'サイレンを止める',
  'smokeSensor.turnOffBellSuccess': 'サイレンを止めました。',
  'smokeSensor.notify': '煙を感知したら知らせる',

  // anti-theft alarms
  antiTheftMode: '防犯',
  guestNotificationMode: '来客の通知',
  'thief.siren': 'サイレン',
  'thief.led': '本体のランプ',
  'thief.mode': '動作モード',
  'thief.turnOffSiren': 'サイレンを止める',
  'thief.sensor': 'モーションセンサー',
  receiveNotify: '通知を受け取る',
  sound: '音',
  high: '高い',
  low: '低い',
  turnOffSensorText: 'センサーを切る',
  'thief.start': '開始',
  'thief.stop': '終了',

  // pumps
  'buoy.modeAutomatic': '自動でくみ上げる',
  'buoy.bottomTank': '下のタンク',
  'buoy.stillWater': '水があります',
  'buoy.emptyWater': '空です',
  'buoy.pump': 'くみ上げ中',
  'buoy.stopPump': '停止中',

  // radio hubs and devices
  'RFcenter.smokeDetection': '煙を感知！',
  'RFcenter.noSmokeDetected': '煙なし',
  turnBellStatus: 'ドアベル',
  volume: '音量',
  soundLow: '小',
  soundGeneral: '中',
  soundLoud: '大',
  soundHuge: '特大',
  alertSound: '音',
  'RFcenter.addDevice': '無線デバイスを追加',
};

import type { en } from './en';

export const ja: typeof en = {
  // protection against switching by mistake

  // going back by itself

  // protection against electric shock
  'switch.shockState': '漏電',
  'switch.noLeak': 'なし',
  'switch.notChecked': 'まだ確認していません',
  'switch.leaks': '漏電しています。デバイスに触らないでください！',
  'switch.shockAsked': 'スイッチが確認しました。',
  'switch.shockTest': '感電防止をテスト',
  'switch.shockTestHint': '事故のときと同じように電気を切ります。',
  'switch.shockTested': 'テスト中です。',
  textShowTurnDevice: '先にデバイスをオンにしてください。',
  'switch.shockProtection': '感電防止',
  'switch.shockOn': '感電防止をオンにしました。',
  'switch.shockOff': '感電防止をオフにしました。',

  // light behind the buttons
  'settingLightSwt.settingColor': 'ボタンの色',
  'settingLightSwt.colorOn': 'オンのとき',
  'settingLightSwt.colorOff': 'オフのとき',
  'settingLightSwt.reset': '最初の色に戻す',
  'settingLightSwt.title': 'ボタンの明るさ',
  'settingLightSwt.timeDay': '昼間、開始時刻',
  'settingLightSwt.percentLightChanger': '昼間の明るさ：%{percent}%',
  'settingLightSwt.timeDark': '夜間、開始時刻',
  'settingLightSwt.percentLightDark': '夜間の明るさ：%{percent}%',
  'settingLightSwt.setColorAll': '同じ種類のスイッチすべて',
  'switch.address': 'アドレス',
  'switch.askModule': 'Bluetoothでモジュールに確認',

  // inputs
  'switch.inputAc': 'AC入力に合わせる',
  textSWInputSub: '入力に電気があればオン、なければオフ',
  'switch.inputDcGreen': 'DC入力、緑',
  'switch.inputDcRed': 'DC入力、赤',
  'ATM.actionNone': '何もしない',

  // links, clock
  'switch.stairSensors': '階段センサー',
  'switch.linkedSensors': '%{num}個と連携中',
  'switch.bathroomMode': '浴室モード',
  'switch.clock': 'スイッチの時計',
  'switch.checkingClock': '時計を確認中...',
};

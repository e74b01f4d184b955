import type { en } from './en';

export const ja: typeof en = {
  'scene.edit': 'シーンを編集',
  'automation.edit': 'オートメーションを編集',
  'timerScene.add': '新しいタイマー',
  'timerScene.edit': 'タイマーを編集',
  'editor.askDelete': '「%{name}」を削除しますか？',

  // steps
  'scene.steps': '実行する操作',
  'scene.addStep': '操作を追加',
  'scene.addScene': 'シーンを実行',
  'scene.runs': '実行',
  actionBlankText: 'デバイスとその動作を選んでください。',
  actionArrangement: '操作の並べ替え',
  addDelay: '待機',
  delay: '待機',
  'pause.inSeconds': '秒数',
  'pause.minutes': '%{minutes}分',
  'pause.seconds': '%{seconds}秒',
  enterDelayWarning: '1～%{most}秒で入力してください。',

  // why it cannot be saved
  'scene.noSteps': '操作を追加してください。',
  onlyPauses: 'デバイスを選んでください。待機だけでは何も起きません。',
  actionSelectNull: '各デバイスの動作を選んでください。',
  selectState: '知らせる状態を選択',
  stateSelectNull: '各デバイスの状態を選んでください。',
  removeDelayText: '連続する待機を1つにまとめてください。',
  'automation.neverTrue':
    'デバイスが同時に二つの状態になることはありません。一方を外すか、「いずれか」を選んでください。',
  'automation.onlyWindow': '時間帯だけでは何も始まりません。その間に起きることを追加してください。',
  'automation.noticeEmpty': '通知の内容を入力してください。',
  onlySelectDeviceLAN:
    'ゲートウェイが実行できるのは自身のデバイスの操作だけで、待機や時刻は使えません。',
  'zel.maxLanConditionZelR6': 'ゲートウェイは2つのシーンボタンを同時に待てません。',
  warringNameCollectionLAN: 'この名前はゲートウェイには長すぎます。',
  alertCollectionLanWifi:
    '一部のデバイスはインターネットなしで動きますが、このオートメーションには必要です。',

  // conditions
  conditionCollection: '条件',
  conditionBlankText: '何が起きたら動くかを選んでください。',
  'automation.addCondition': '条件を追加',
  'automation.whenTime': '決まった時刻',
  'automation.onlyBetween': '1日のうちの時間帯',
  'automation.everyDay': '毎日',
  timePeriod: 'この時間帯のみ',
  timeSelect: '日時',
  typeConditionText: 'いつ始まりますか？',
  typeAnd: 'すべて',
  typeOr: 'いずれか',
  exampleTypeAnd: 'ドアが開き、かつ夜であるとき',
  exampleTypeOr: '玄関か勝手口が開いたとき',

  // notice, place, look
  pushNotify: '通知',
  'automation.tellPeople': '通知を送る',
  'soundCollection.tone': '通知音',
  'soundCollection.usual': 'いつもの音',
  contentNotify: '内容',
  'automation.keeper': '実行する場所',
  'scene.icon': 'アイコン',
  'scene.iconNumber': 'アイコン%{number}',
  'scene.color': '色',
  'scene.colorNumber': '色%{number}',
  turnOffAllDeviceInRoom: '%{room}をオフ',

  // choosing devices
  'picker.edit': '編集：%{text}',
  'picker.isThere': '追加済み：%{text}',
  'picker.nothing': 'このホームには対応するデバイスがありません。',
  'picker.sceneButton': 'シーンボタンを選択',
  'picker.car': '車に表示するデバイス',
  'picker.widget': 'ウィジェットのデバイス',
};

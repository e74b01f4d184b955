export const ja = {
  'gate.txtRunningCmd': '「%{name}」を押す',
  'door.errorTimeout': '時間切れです。もう一度お試しください。',
  'door.errorMaximum': 'これ以上リモコンを追加できません。先に1つ削除してください。',
  'door.errorNotFound': '見つかりませんでした。',
  'door.errorFormatData': 'ドアが指示を理解できませんでした。',
  'door.errorNoPermission': 'ドアに拒否されました。',
  'door.errorExisted': 'このリモコンはすでに追加されています。',
};

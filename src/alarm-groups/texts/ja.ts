import type { en } from './en';

export const ja: typeof en = {
  // people who hear of each other's alarms
  inviteJoinGroup: 'グループへの招待',
  acceptInvited: '招待を受ける',
  denyInvited: '招待を断る',
  'group.refuse': '「%{name}」への招待を断りますか？',
  'group.invite': '招待する',
  'group.inviteHint': '招待を受けた人に、グループ内の警報が伝わります。',
  'group.invited': '招待を送りました。',
  'group.leave': 'グループを抜ける',
  'group.leaveQuestion':
    'このグループの警報が伝わらなくなります。自分のデバイスもグループから外れます。',
  'group.delete': 'グループを削除',
  'group.deleteQuestion': 'グループの全員に、互いの警報が伝わらなくなります。',
  'group.gone': 'このグループはもうありません。',
  'group.remove': '「%{name}」をグループから外す',
  'group.takeOut': '外す',
  listEmpty: 'まだありません',

  // anti-theft groups
  'thiefGroup.none': '防犯グループでは、自宅の警報が近所の人や家族にすぐ伝わります。',
  'thiefGroup.create': '自分のグループを作成',
  'thiefGroup.own': '自分のグループ',
  'thiefGroup.devices': 'グループの防犯警報器',
  'thiefGroup.bring': '追加する防犯警報器',
  addNewDeviceToUserGroup: '自分の警報器を選択',
  'thiefGroup.noDevice': 'このホームに防犯警報器はありません。',
  'thiefGroup.removeQuestion': 'この警報は、ほかの人に伝わらなくなります。',
  notifyType: 'グループで警報が出たとき',
  sirenHowl: '自宅のサイレンを鳴らす',
  flashingLights: 'ライトを点滅',
  onlyReceivedNotify: 'スマートフォンへの通知のみ',

  // groups of radio hubs
  RFGroupList: 'RFハブグループ',
  notInGroup:
    'まだグループに入っていません。グループでは、複数の家のRFハブが互いに警報を伝えます。',
  'RFcenter.createGroupFamily': '新しいグループ',
  groupName: 'グループ名',
  renameGroup: 'グループ名を変更',
  'RFcenter.member': 'メンバー',
  'RFcenter.admin': '管理者',
  'RFcenter.hubsInGroup': 'グループのRFハブ',
  'RFcenter.hubOf': '%{user}さんのRFハブ',
  'RFcenter.hubsToAdd': '自分のRFハブを追加',
  'RFcenter.addHub': '「%{name}」を追加',
  'RFcenter.removeHubQuestion': 'ほかの人との間で、警報が伝わらなくなります。',
  'RFcenter.deviceIsAlready': 'このRFハブはすでにグループに入っています。',
  'RFcenter.deviceInOtherGroup': 'このRFハブは別のグループに入っています',
  'RFcenter.moveQuestion': '「%{name}」をそのグループから外し、このグループに追加しますか？',
  'RFcenter.move': 'ここに追加',
  'RFcenter.underDeviceLinkFailed':
    'RFハブをグループに追加できませんでした。もう一度お試しください。',
  'RFcenter.removeMember': '%{user}さんを外す',
  'RFcenter.removeMemberAskText': 'この人のRFハブもグループから外れます。',
  'group.join': 'グループに参加',
};

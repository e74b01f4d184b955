import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  noAdmin: 'この操作を行う権限がありません。',
  cannotControlTime: 'この時間帯はこのデバイスを操作できません。',
  loginAnother: '別のスマートフォンでこのアカウントにログインしました。',
  deviceRemovedShare: '「%{nameDevice}」の共有が解除されました。',
  deviceSilent: '「%{nameDevice}」が応答しません。',
  deviceUpdating: '「%{nameDevice}」は更新中です。お待ちください。',
  textConfirm: 'このデバイスのオン/オフを切り替えますか？',
  confirmLinkControl: 'リンクが「%{nameDevice}」を操作しようとしています。許可しますか？',
  noPermissionDeleteDevice: 'このデバイスを削除できるのはホームの所有者だけです。',
  updateSuccessText: '更新しました。',
  gateWayNull: 'このデバイスのゲートウェイが見つかりません。',
  selectedDeviceDisconnect: '選択したデバイスは接続されていません。',
  optionPermissionRoleText: '選択した権限',
  fullPermission: 'すべての権限',
  basicPermission: '基本の権限',
  'config.errorDefault': '設定中に問題が発生しました。もう一度お試しください。',
};

import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  'camera.vizoError.devAlready': 'このカメラは既に追加されています。',
  'camera.vizoError.devOffline': 'カメラがオフラインです。電源とネットワークを確認してください。',
  'camera.vizoError.devDeleteFail': 'カメラを削除できませんでした。もう一度お試しください。',
  'camera.vizoError.devEditFail': 'カメラの設定を変更できませんでした。もう一度お試しください。',
  'camera.vizoError.devUuidFail': 'カメラのIDが正しくありません。',
  'camera.vizoError.devUsernameFail': 'カメラのユーザー名が違います。',
  'camera.vizoError.devPasswordFail': 'カメラのパスワードが違います。',
  'camera.vizoError.devPortFail': 'カメラのポートが違います。',
  'camera.vizoError.devExtFail': 'カメラの追加データが正しくありません。',
  'camera.vizoError.devIpFail': 'カメラのアドレスが違います。',
  'camera.vizoError.devNotExit': 'このカメラは存在しません。',
  'camera.vizoError.devNotUnique': '同じIDのカメラが複数あります。',
  'camera.vizoError.devMaxLimit': 'このアカウントにはこれ以上カメラを追加できません。',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd':
    'このカメラは別のアカウントのものです。所有者に共有を依頼してください。',
  'camera.vizoError.missingDeviceToken': 'カメラの認証情報がありません。設定し直してください。',
  'camera.vizoError.devPidFail': 'このカメラの種類は認識できません。',
  'camera.vizoError.notSupport': 'このカメラには対応していません。',
};

import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  'camera.noCloudAccount': '相手のカメラ用アカウントが見つからず、作成もできませんでした。',
  'camera.vizoError.devAlready': 'このカメラはすでに追加されています。',
  'camera.vizoError.devOffline': 'カメラがオフラインです。電源とネットワークを確認してください。',
  'camera.vizoError.devDeleteFail': 'カメラを削除できませんでした。もう一度お試しください。',
  'camera.vizoError.devEditFail': 'カメラの設定を変更できませんでした。もう一度お試しください。',
  'camera.vizoError.devUuidFail': 'カメラのIDが正しくありません。',
  'camera.vizoError.devUsernameFail': 'カメラのユーザー名が正しくありません。',
  'camera.vizoError.devPasswordFail': 'カメラのパスワードが正しくありません。',
  'camera.vizoError.devPortFail': 'カメラのポートが正しくありません。',
  'camera.vizoError.devExtFail': 'カメラを追加できませんでした。もう一度お試しください。',
  'camera.vizoError.devIpFail': 'カメラのIPアドレスが正しくありません。',
  'camera.vizoError.devNotExit': 'このカメラは見つかりません。',
  'camera.vizoError.devNotUnique': '同じIDのカメラが複数あります。',
  'camera.vizoError.devMaxLimit': 'このアカウントにはこれ以上カメラを追加できません。',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd':
    'このカメラは別のアカウントのものです。所有者に共有をご依頼ください。',
  'camera.vizoError.missingDeviceToken':
    'カメラを確認できませんでした。カメラをもう一度設定してください。',
  'camera.vizoError.devPidFail': 'このカメラの種類は認識できません。',
  'camera.vizoError.notSupport': 'このカメラにはまだ対応していません。',
};

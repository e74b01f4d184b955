import type { en } from './en';

export const ja: typeof en = {
  'label.code': 'ラベルのコード',
  'label.deviceId': 'デバイスID',
  'label.kind': 'デバイスの種類',
  'label.scanAnother': 'もう一度スキャン',
};

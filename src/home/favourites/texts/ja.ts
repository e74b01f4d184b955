import type { en } from './en';

export const ja: typeof en = {
  equipmentUsed: 'お気に入りのデバイス',
  commonContext: 'お気に入りのシーン',
  'favourites.choose': '選択と並べ替え',
  collectionUseNull: 'ここに表示するシーンを選びましょう',
  deviceSelectedFull: '選べるデバイスは%{num}台までです。',
  'favourites.title': 'お気に入り',
  'favourites.scenes': 'シーン',
};

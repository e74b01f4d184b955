export const ja = {
  selectCollection: 'シーンを選ぶ',
  sortCollection: 'シーンの並べ替え',
  noCollection: 'この家にはまだシーンがありません',
  'collection.ofOldVersion':
    '「%{name}」は以前のバージョンのアプリで作成されたため、まだここから実行できません。',
};

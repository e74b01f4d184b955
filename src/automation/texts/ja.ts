export const ja = {
  selectCollection: 'シーンを選択',
  noCollection: 'このホームにはまだシーンがありません。',
  'collection.ofOldVersion':
    '「%{name}」は以前のバージョンのアプリで作成されたため、まだここから実行できません。',
};

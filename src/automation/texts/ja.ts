export const ja = {
  'collection.ofOldVersion':
    '「%{name}」は以前のバージョンのアプリで作成されたため、まだここから実行できません。',
};

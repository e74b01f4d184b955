export const ja = {
  selectCollection: 'シーンを選択',
  noCollection: 'このホームにはまだシーンがありません。',
  activeCollectionSuccess: 'シーンを実行しました。',
  activeCollectionFail: 'このシーンの一部のデバイスに指示を送れませんでした。',
};

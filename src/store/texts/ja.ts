export const ja = {
  // a campaign above a screen
  'popup.open': '特典を見る',
  // the lucky draw
  gameWithRewards: '抽選キャンペーン',
  winningCodeText: '抽選コード',
  notWinningCodeText: '抽選コードはまだありません。新しいデバイスを追加すると届くことがあります。',
  activationDate: '有効化日',
  lotteryDate: '抽選日',
  prizeWon: '抽選コードを獲得しました',
  prizeSee: 'コードをすべて見る',
  prizeRules: '抽選の規約',
};

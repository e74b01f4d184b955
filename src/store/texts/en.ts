export const en = {
  // a campaign above a screen
  'popup.open': 'Look at the offer',
  // the lucky draw
  gameWithRewards: 'Lucky draw',
  winningCodeText: 'Your codes',
  notWinningCodeText: 'You have no code yet. A new device can bring one.',
  activationDate: 'Activated',
  lotteryDate: 'Draw',
  prizeWon: 'You take part in the lucky draw',
  prizeSee: 'See all codes',
  prizeRules: 'Rules of the draw',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

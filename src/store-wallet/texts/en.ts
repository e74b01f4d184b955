export const en = {
  // coins
  'coin.title': 'Sovelan coins',
  'coin.history': 'Transactions',
  'coin.noHistory': 'You have no transactions yet.',
  'coin.left': 'Balance: %{num}',

  // the lucky wheel
  'wheel.title': 'Minigame',
  'wheel.spin': 'Spin',
  'wheel.spinsLeft': 'Spins left: %{num}',
  'wheel.balance': 'You have: %{num}',
  'wheel.answerLost':
    'Your spin was used, but the answer got lost on the way. Your prizes below show what you have won.',
  'wheel.wins': 'What you have won',
  'wheel.noWins': 'Nothing yet. Good luck!',
  'wheel.won': 'You have won %{num} coins',
  'wheel.congratulations': 'Lucky you!',
  'wheel.nextTime': 'Better luck next time!',
  'wheel.noSpins': 'You have no spins left',
  'wheel.noSpinsHint': 'Share an article to get more spins!',
  'wheel.toPosts': 'See the articles',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

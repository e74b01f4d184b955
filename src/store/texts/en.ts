export const en = {
  // a campaign above a screen
  'popup.open': 'Look at the offer',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

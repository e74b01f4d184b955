export const en = {
  'landing.detail': 'Details',
  'landing.list': 'Landing pages',
  'landing.none': 'There are no landing pages yet.',
  'landing.active': 'Active',
  'landing.paused': 'Paused',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

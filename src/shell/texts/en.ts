export const en = {
  screenNotAvailable: 'This page is not part of this version of the app.',
  unread: '%{num} new',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

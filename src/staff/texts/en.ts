export const en = {};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  'gate.txtRunningCmd': 'Press “%{name}”',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

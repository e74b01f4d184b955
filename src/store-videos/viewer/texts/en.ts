export const en = {
  'comments.count': '%{num} comments',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

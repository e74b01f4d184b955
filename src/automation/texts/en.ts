export const en = {
  selectCollection: 'Choose scenes',
  noCollection: 'This house has no scenes yet.',
  activeCollectionSuccess: 'The scene is running.',
  activeCollectionFail: 'Not every device could be told what to do in this scene.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

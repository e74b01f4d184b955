export const en = {
  selectCollection: 'Choose scenes',
  noCollection: 'This house has no scenes yet.',
  'collection.ofOldVersion':
    '“%{name}” was made with an earlier version of the app and cannot be started from here yet.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

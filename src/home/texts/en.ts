export const en = {
  'home.noRooms': 'Your home is still empty',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

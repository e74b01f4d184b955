export const en = {
  equipmentUsed: 'Favourite devices',
  commonContext: 'Favourite scenes',
  'favourites.choose': 'choose and arrange',
  collectionUseNull: 'Choose the scenes you want at hand',
  deviceSelectedFull: 'You can choose at most %{num} devices.',
  'favourites.title': 'Favourites',
  'favourites.scenes': 'Scenes',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  equipmentUsed: 'Favourite devices',
  commonContext: 'Favourite scenes',
  'favourites.choose': 'choose and sort',
  collectionUseNull: 'Choose the scenes that you want at hand here',
  deviceSelectedFull: 'You can choose at most %{num} devices.',
  sortDevice: 'Sort the devices',
  sortText: 'Hold an entry and drag it to its place',
  'favourites.title': 'Favourites',
  'favourites.devices': 'Devices',
  'favourites.scenes': 'Scenes',
  'favourites.chosen': 'chosen',
  'favourites.notChosen': 'not chosen',
  'favourites.noneFound': 'No device is called “%{text}”.',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

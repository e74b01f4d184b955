export const en = {
  warningDeleteDevice: 'Do you want to delete this device?',
  warningDeleteDeviceWithName: 'Do you want to delete “%{deviceName}”?',
  maxTextInput: 'The text is too long and was shortened.',
  dataEmpty: 'Nothing here yet',
  searchCountry: 'Search for a country',
  chooseCountry: 'Choose a country',
  scrollToEnd: 'Scroll to the end',
  'search.hint': 'Search...',
  'search.none': 'Nothing found',
  'slider.brightness': 'Brightness',
  'slider.colorTemperature': 'Colour temperature',
  'search.clear': 'Clear the search',
  'password.show': 'Show the password',
  'password.hide': 'Hide the password',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

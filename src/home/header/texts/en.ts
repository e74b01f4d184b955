export const en = {
  normalPhoto: 'One for both looks',
  twoStatePhoto: 'Light and dark',
  uploadImageBg: 'Your own photo',
  pleaseChooseBackground: 'Choose a picture first.',
  uploadPhotoError: 'The photo could not be stored. Please try again.',
  saveBackgroundSuccess: 'Your home has a new picture.',
  'background.texts': 'Texts on it',
  'background.paleText': 'White',
  'background.darkText': 'Black',
  'background.picture': 'Picture',

  selectThsDevice: 'Temperature and humidity',
  selectAptomatDevice: 'Breaker or meter',
  selectDoorDevice: 'Door or gate',
  noDeviceFound: 'There is no such device in this house yet',

  'header.lunarDay': '(%{date} lunar)',
  'weather.clear': 'Clear sky',
  'weather.clouds': 'Cloudy',
  'weather.rain': 'Rain',
  'weather.storm': 'Thunderstorm',
  'weather.snow': 'Snow',
  'weather.mist': 'Mist',
  'weather.unknown': 'No weather data',
  closeDoorFullText: 'Closed',
  ocsOpening: 'Open',
  notSettingHeight: 'Height not set up',
  'gate.openAll': 'Fully open',
  'gate.closeAllText': 'Closed',
  'gate.openGate': 'Open',
  'gate.gatePartiallyOpen': 'Partly open',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

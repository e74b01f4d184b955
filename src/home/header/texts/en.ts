export const en = {
  normalPhoto: 'One for both',
  twoStatePhoto: 'Light and dark',
  uploadImageBg: 'Your own photo',
  pleaseChooseBackground: 'Please choose a picture first.',
  uploadPhotoError: 'The photo could not be saved. Please try again.',
  'background.texts': 'Text colour',
  'background.paleText': 'White',
  'background.darkText': 'Black',
  'background.picture': 'Picture',

  selectThsDevice: 'Temperature and humidity',
  selectAptomatDevice: 'Breaker or meter',
  selectDoorDevice: 'Door or gate',
  noDeviceFound: 'There is no such device in this house yet.',

  'header.lunarDay': '(%{date} lunar)',
  'weather.clear': 'Clear sky',
  'weather.clouds': 'Cloudy',
  'weather.rain': 'Rain',
  'weather.storm': 'Thunderstorm',
  'weather.snow': 'Snow',
  'weather.mist': 'Mist',
  'weather.unknown': 'No weather data',
  notSettingHeight: 'Height not set up',
  'gate.openAll': 'Open',
  'gate.gatePartiallyOpen': 'Partly open',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

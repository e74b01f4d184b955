export const en = {
  warningDeleteDevice: 'Do you want to delete this device?',
  warningDeleteDeviceWithName: 'Do you want to delete “%{deviceName}”?',
  deviceGone: 'This device is no longer in the house.',
  maxTextInput: 'The text is too long and was shortened.',
  searchCountry: 'Search for a country',
  chooseCountry: 'Choose a country',
  scrollToEnd: 'Scroll to the end',
  'search.hint': 'Search...',
  'search.none': 'Nothing found',
  'slider.brightness': 'Brightness',
  'slider.colorTemperature': 'Colour temperature',
  'search.clear': 'Clear the search',
  'drag.place': '%{name}, %{place} of %{count}',
  'drag.up': 'Move up',
  'drag.down': 'Move down',
  'password.show': 'Show the password',
  'password.hide': 'Hide the password',

  // tiles of devices
  'tile.asked': 'Checking...',
  'tile.updating': 'Updating',
  'tile.alarm': 'Alarm',
  'tile.locked': 'Locked',
  'tile.connecting': 'Connecting over Bluetooth',
  'tile.dayMode': 'Day mode',
  'tile.nightMode': 'Night mode',
  'tile.auto': 'Automatic',
  'tile.naturalWind': 'Natural breeze',
  'tile.swings': 'Swinging',
  'tile.standsStill': 'Not swinging',
  'tile.lamp': 'Lamp at level %{level}',
  'tile.waterLevel': 'Water at level %{level} of 4',
  'tile.leakage': 'Leakage current',
  'tile.noLeakage': 'No leakage current',
  'tile.noInput': 'Nothing at the %{name} input',
  'swStair.deviceChild': 'Connected devices',
  'rada.environmentNotTaken': 'Not measured yet',
  'ElMeter.warningDualMeterBalanceMode':
    'This switch works with an electricity meter in balance mode and cannot be switched by hand.',
  'sensorCommon.lowBattery': 'Low battery',
  'sensorCommon.goodBattery': 'Battery OK',
  'scanner.choosePicture': 'Choose a picture of the code',
  'viewer.title': 'Pictures',
  'viewer.picture': 'Picture %{num} of %{count}',

  // pickers
  'picker.more': 'more',
  'picker.less': 'less',
  noDateSelect: 'Please choose a day first.',
  'calendar.month': '%{month} %{year}',
  'calendar.day': '%{day} %{month} %{year}',
  'calendar.previousMonth': 'Previous month',
  'calendar.nextMonth': 'Next month',
  'calendar.chooseYear': 'Choose the year',
  selectDate: 'Choose a day',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

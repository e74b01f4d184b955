export const en = {
  'sensorCommon.battery': 'Battery',
  'sensorCommon.address': 'Address',

  // doors
  'ocsSensor.status': 'Door',
  'ocsSensor.open': 'Open',
  'ocsSensor.close': 'Closed',
  warningClose: 'Warn when the door stays open',
  'ocsSensor.warningCloseDoorMessage': 'After %{minute} min %{second} s',
  'ocsSensor.warningCloseDoorMessageWithoutMinute': 'After %{second} s',
  'ocsSensor.warningCloseDoorDes': 'How long may the door stay open?',
  'ocsSensor.warningCloseDoorDes1': 'Choose 00:00 to have no warning.',
  'ocsSensor.minTime': 'Please choose at least one minute.',
  'ocsSensor.syncStatus': 'Battery saving',
  notifyDoor: 'Tell me when the door opens',
  linkSensorOffline: 'Switch lights when the door opens',
  ring: 'Siren of the sensor',
  offBell: 'Siren off',
  onBell: 'Siren on',

  // motion
  'mosSensor.status': 'Motion',
  'mosSensor.motion': 'Motion',
  'mosSensor.noMotion': 'No motion',
  'mosSensor.mode': 'Light',
  'mosSensor.modeDark': 'Dark',
  'mosSensor.modeLight': 'Light',
  'mosSensor.selectBrightness': 'Day or night',
  'mosSensor.brightnessHint': 'From which light on is it day for the sensor?',
  'mosSensor.settingSensorDelay': 'Delay of the sensor',

  // temperature and humidity
  temperatureTab: 'Temperature %{temp}°C',
  humidityTab: 'Humidity %{humidity}%',
  aroundTemp: 'Temperature in the room',
  aroundHumidity: 'Humidity in the room',
  'climate.earlier': 'Earlier',
  'climate.later': 'Later',
  'climate.range': 'From %{least} to %{most}',

  // smoke
  'smokeSensor.status': 'Smoke',
  'smokeSensor.smoke': 'Smoke!',
  'smokeSensor.noSmoke': 'No smoke',
  'smokeSensor.turnOffBell': 'Silence the siren',
  'smokeSensor.turnOffBellSuccess': 'The siren is silent.',
  'smokeSensor.threshold': 'Smoke threshold',
  'smokeSensor.thresholdHint': 'From %{min} to %{max}',
  coefficientRange: 'Please enter a number from %{min} to %{max}.',
  'smokeSensor.notify': 'Tell me about smoke',
  'smokeSensor.connect': 'Connect over Bluetooth',
  'smokeSensor.connectHint': 'Needed to change its settings',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

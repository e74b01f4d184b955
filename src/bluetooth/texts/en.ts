export const en = {
  'bluetooth.turnOn': 'Please turn on Bluetooth to use this.',
  'bluetooth.connectFailed': 'Could not connect to %{deviceName}',
  'bluetooth.noId': 'ID does not exist',
  'bluetooth.notConnected': 'The device is not connected',
  'bluetooth.lockLost': 'The connection to the lock was lost. Connecting again, please wait.',
  'bluetooth.turnOnToScan': 'Please turn on Bluetooth to look for devices nearby',
  'door.permissionNearDevice': 'Please allow the app to find devices nearby',
  'bluetooth.needsLocation':
    'Android finds devices nearby only for apps that may know the location. Please allow it.',
  switchEnableBleFail:
    'The lock was not found nearby. Wake it up, hold the phone close to it and try again.',
  connectSmokeSensorError:
    'The sensor was not found nearby. Press its button, hold the phone close to it and try again.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  'onboarding.remote': 'Your home in your hand',
  'onboarding.remoteDescription':
    'Switch lights, doors and appliances from the sofa or from the other side of the world.',
  'onboarding.timer': 'On time, every time',
  'onboarding.timerDescription':
    'Set a timer once. Your devices then turn on and off by themselves.',
  'onboarding.scene': 'One tap for the whole house',
  'onboarding.sceneDescription':
    'Good night, away from home, film evening: a scene sets all devices at once.',
  'permission.permission': 'Permissions',
  'permission.introduction':
    'Tap each line to allow it. You can change your mind in the phone’s settings at any time.',
  'permission.location': 'Location',
  'permission.bluetooth': 'Bluetooth',
  'permission.requestLocation': 'Allow your location',
  'permission.requestBluetooth': 'Allow Bluetooth',
  'permission.granted': 'allowed',
  'permission.notGranted': 'not allowed',
  'permission.locationDescription':
    'Allow your exact location in the settings. Without it the phone does not tell the app which Wi-Fi it is in, and new devices cannot be found.',
  'permission.bluetoothDescription':
    'Allow Bluetooth in the settings, so that the app finds and controls the devices near you.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

export const en = {
  'ocsSensor.open': 'Open',
  'ocsSensor.close': 'Closed',
  'mosSensor.motion': 'Motion',
  'mosSensor.noMotion': 'No motion',
  'smokeSensor.turnOffBellSuccess': 'The siren is silent.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

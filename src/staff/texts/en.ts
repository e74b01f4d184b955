export const en = {
  'label.code': 'Code on the label',
  'label.deviceId': 'Device ID',
  'label.kind': 'Device type',
  'label.scanAnother': 'Scan another code',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}

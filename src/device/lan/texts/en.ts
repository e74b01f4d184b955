export const en = {
  'gateway.gatewayNotFound': 'There is no gateway in this house.',
  'gateway.notAnswering':
    'No gateway answered. The phone must be in the same Wi-Fi as the gateway.',
  'gateway.tcpDisconnected': 'No longer connected to the gateway in the house.',
  connectingDeviceGetData: 'Looking for the gateway. Please wait a moment.',
  configRestoreDeviceSuccess: 'The device is back in your house.',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}

import { slice } from '../app/slice';

const ConfigDeviceBluetoothInitial = {
  listWifi: [] as unknown[],
  wifiConfigured: { ssid: '', pass: '' },
};
export const ConfigDeviceBluetoothReducer = slice(ConfigDeviceBluetoothInitial, {});

declare module '../app/store' {
  interface RootState {
    ConfigDeviceBluetooth: typeof ConfigDeviceBluetoothInitial;
  }
}

import { slice } from '../app/slice';
import type { DeviceNetwork } from './common/deviceServer';

interface ConfigDeviceBluetoothState {
  /** The Wi-Fi networks in range of a new device, strongest first */
  listWifi: DeviceNetwork[];
}

export const ConfigDeviceBluetoothReducer = slice<ConfigDeviceBluetoothState>(
  { listWifi: [] },
  {
    KEY_ADD_WIFI_OF_DEVICE: (state, { listWifi }) => ({
      ...state,
      listWifi: [...state.listWifi, ...listWifi]
        .sort((a: DeviceNetwork, b: DeviceNetwork) => b.rssi - a.rssi)
        // The reports may contain a network several times; keep the strongest.
        .filter(({ ssid }, at, all) => all.findIndex((one) => one.ssid === ssid) === at),
    }),
    RESET_WIFI_OF_DEVICE: (state) => ({ ...state, listWifi: [] }),
  },
);

export const resetWifiForDeviceBluetoothConfig = () => ({ type: 'RESET_WIFI_OF_DEVICE' });

declare module '../app/store' {
  interface RootState {
    ConfigDeviceBluetooth: ConfigDeviceBluetoothState;
  }
}

import { NativeModules, Platform } from 'react-native';
import type { Wifi } from './types';

/** What the package "react-native-wifi-reborn" brings. A build without it leaves joining to the person. */
interface WifiManager {
  connectToProtectedSSID(
    name: string,
    password: string,
    isWep: boolean,
    isHidden: boolean,
  ): Promise<void>;
  /** iOS */
  disconnectFromSSID(name: string): Promise<void>;
  // Android
  reScanAndLoadWifiList(): Promise<{ SSID: string }[]>;
  disconnect(): Promise<boolean>;
  forceWifiUsageWithOptions(isForced: boolean, options: { noInternet: boolean }): Promise<void>;
}
const manager: WifiManager | undefined = NativeModules.WifiManager;
const isIos = Platform.OS === 'ios';

export const wifi = {
  canJoin: manager !== undefined,
  async scan() {
    const networks = isIos ? [] : await manager?.reScanAndLoadWifiList();
    return (networks ?? []).map(({ SSID }) => SSID);
  },
  async join(name, password) {
    if (!manager) throw new Error('This build cannot join a Wi-Fi by itself');
    if (!isIos) {
      // Android would send everything over the mobile network: the access point has no internet.
      await manager.forceWifiUsageWithOptions(true, { noInternet: true });
      await manager.reScanAndLoadWifiList();
    }
    await manager.connectToProtectedSSID(name, password, false, false);
  },
  async leave(name) {
    if (!manager) return;
    if (isIos) return manager.disconnectFromSSID(name);
    await manager.forceWifiUsageWithOptions(false, { noInternet: false });
    await manager.disconnect();
  },
} satisfies Wifi;

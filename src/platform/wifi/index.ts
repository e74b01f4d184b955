import { NativeModules, Platform } from 'react-native';
import type { Wifi } from './types';

interface Network {
  SSID: string;
}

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
  /** A sentence says that Android allows no new search: four in two minutes are the most. */
  reScanAndLoadWifiList(): Promise<Network[] | string>;
  /** what the last search has found */
  loadWifiList(): Promise<Network[]>;
  disconnect(): Promise<boolean>;
  /** With true it answers when the phone is in a Wi-Fi: perhaps never. */
  forceWifiUsageWithOptions(isForced: boolean, options: { noInternet: boolean }): Promise<void>;
}
const manager: WifiManager | undefined = NativeModules.WifiManager;
const isIos = Platform.OS === 'ios';

/** ms for which the phone may look around or change its road */
const LONGEST = 8000;
const tooLong = () => new Promise<undefined>((end) => setTimeout(end, LONGEST));

/** Whether the app's data are to go over the Wi-Fi, whatever it leads to. */
let isForced = false;
async function forceWifi(wifis: WifiManager, isWanted: boolean) {
  isForced = isWanted;
  await wifis.forceWifiUsageWithOptions(isWanted, { noInternet: isWanted });
  // It came when nobody waited for it any more.
  if (isWanted && !isForced) await forceWifi(wifis, false);
}

export const wifi = {
  canJoin: manager !== undefined,
  async scan() {
    if (!manager || isIos) return [];
    const found = await Promise.race([manager.reScanAndLoadWifiList(), tooLong()]);
    const networks = Array.isArray(found) ? found : await manager.loadWifiList();
    return networks.map(({ SSID }) => SSID);
  },
  async join(name, password) {
    if (!manager) throw new Error('This build cannot join a Wi-Fi by itself');
    // Android would send everything over the mobile network: the access point has no internet.
    if (!isIos) await Promise.race([forceWifi(manager, true), tooLong()]);
    await manager.connectToProtectedSSID(name, password, false, false);
  },
  async leave(name) {
    if (!manager) return;
    if (isIos) return manager.disconnectFromSSID(name);
    await forceWifi(manager, false);
    await manager.disconnect();
  },
} satisfies Wifi;

import { isIos } from '../../app/helpers/phone';
import { setLocalNetworkPermission } from '../../app/slices/permission';
import type { Thunk } from '../../app/store';
import { isStartWithAllowConfig } from '../../device/helpers/setUp';
import { network } from '../../platform/network';
import type { NetworkState } from '../../platform/network/types';
import { ownModules } from '../../platform/ownModules';

/** The Wi-Fi in which the phone is. Its name stays empty while the app may not know the position. */
export const WifiModuleSVX_ = {
  getSSID: async (): Promise<string> => (await network.state()).details?.ssid ?? '',
  getBSSID: async (): Promise<string> => (await network.state()).details?.bssid ?? '',
};

export const isOnWifi = ({ type, isConnected }: NetworkState): boolean =>
  type === 'wifi' && !!isConnected;

/** True in the home network, and false on the access point that a new device has opened. */
export const checkCurrentWifi = (state: NetworkState): boolean =>
  isOnWifi(state) && !isStartWithAllowConfig(state.details?.ssid ?? '');

/** anything: iOS only wants to know whether the app talks to the network */
const PORT = 12345;

/** The router, which by custom has the first address of its network. */
function routerOf({ details }: NetworkState): string | undefined {
  const address = details?.ipAddress?.split('.');
  return address?.length === 4 ? [...address.slice(0, 3), 1].join('.') : undefined;
}

/** Whether the app may reach devices in the local network. */
async function checkLocalNetworkPermission(): Promise<boolean> {
  const state = await network.state();
  if (!isIos) return !!state.details?.ssid && state.details.ssid !== 'unknown';
  const router = routerOf(state);
  return !!router && ownModules.checkLocalNetworkPermission(router, PORT);
}

export const fetchLocalNetworkPermission = (): Thunk<Promise<void>> => async (dispatch) => {
  const isGranted = await checkLocalNetworkPermission().catch(() => false);
  dispatch(setLocalNetworkPermission(isGranted));
};

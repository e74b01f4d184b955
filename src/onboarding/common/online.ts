import { isStartWithAllowConfig } from '../../device/setup/allowed';
import { network } from '../../platform/network';
import type { NetworkState } from '../../platform/network/types';

/** Whether the phone is connected to the access point of a new device, which has no internet. */
const isOnAccessPoint = ({ details }: NetworkState) => isStartWithAllowConfig(details?.ssid ?? '');

/** Whether the phone has no internet access. False while the phone is still checking. */
export const isOffline = (state: NetworkState) =>
  state.isInternetReachable === false || isOnAccessPoint(state);

/** Calls `action` once, as soon as the phone has internet access. */
export function runWhenOnline(action: () => void) {
  let isDone = false;
  const stopListening = network.onChange((state) => {
    if (isDone || !state.isInternetReachable || isOnAccessPoint(state)) return;
    isDone = true;
    // `onChange` may report the current state synchronously, before it returns.
    setTimeout(() => stopListening());
    action();
  });
}

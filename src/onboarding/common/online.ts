import { isStartWithAllowConfig } from '../../device/helpers/setUp';
import { network } from '../../platform/network';
import type { NetworkState } from '../../platform/network/types';

/** On the access point of a new device there is none. */
const hasInternet = ({ isInternetReachable, details }: NetworkState) =>
  !!isInternetReachable && !isStartWithAllowConfig(details?.ssid ?? '');

/** Runs `act` once, when `wait` ms are over and the phone has the internet. Gives the function that ends the wait. */
export function onceOnline(act: () => void, wait: number): () => void {
  let isOver = false;
  let endListening = () => {};
  const end = () => {
    isOver = true;
    clearTimeout(timer);
    endListening();
  };
  const timer = setTimeout(() => {
    endListening = network.onChange((state) => {
      if (isOver || !hasInternet(state)) return;
      end();
      act();
    });
    // The present state is reported at once.
    if (isOver) endListening();
  }, wait);
  return end;
}

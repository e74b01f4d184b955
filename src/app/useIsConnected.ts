import { useEffect, useState, useSyncExternalStore } from 'react';
import { network } from '../platform/network';

let isConnected = true;
const follow = (changed: () => void) =>
  network.onChange((state) => {
    isConnected = state.isConnected ?? true;
    changed();
  });

/** Whether the phone is in any network; true until that is known. */
export const useIsConnected = () => useSyncExternalStore(follow, () => isConnected);

/** ms; a network that is back this fast is not worth a word */
const PATIENCE = 2000;

/** Whether the phone has had no internet for a while. One that does not know yet is not offline. */
export function useIsOffline(): boolean {
  const [isOffline, setOffline] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const unfollow = network.onChange(({ isConnected, isInternetReachable }) => {
      clearTimeout(timer);
      if (isConnected !== false && isInternetReachable !== false) setOffline(false);
      else timer = setTimeout(() => setOffline(true), PATIENCE);
    });
    return () => {
      clearTimeout(timer);
      unfollow();
    };
  }, []);
  return isOffline;
}

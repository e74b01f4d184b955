import { useSyncExternalStore } from 'react';
import { network } from '../platform/network';

let isConnected = true;
const follow = (changed: () => void) =>
  network.onChange((state) => {
    isConnected = state.isConnected ?? true;
    changed();
  });

/** Whether the phone is in any network; true until that is known. */
export const useIsConnected = () => useSyncExternalStore(follow, () => isConnected);

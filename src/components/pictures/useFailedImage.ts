import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { appStore } from '../../app/store';
import { network } from '../../platform/network';

/**
 * Remembers which image failed to load. Forgets it when the network is back, the user returns to the app, or the house
 * is reloaded, so that the image is loaded again.
 */
export function useFailedImage<T>(): [
  failed: T | undefined,
  setFailed: Dispatch<SetStateAction<T | undefined>>,
] {
  const [failed, setFailed] = useState<T>();
  const isFailed = failed !== undefined;
  useEffect(() => {
    if (!isFailed) return;
    let wasLoading = appStore.getState().room.isFetch;
    const unsubscribeStore = appStore.subscribe(() => {
      const { isFetch } = appStore.getState().room;
      if (isFetch && !wasLoading) setFailed(undefined);
      wasLoading = isFetch;
    });
    let wasConnected = true;
    const unsubscribeNetwork = network.onChange(({ isConnected }) => {
      if (isConnected && !wasConnected) setFailed(undefined);
      wasConnected = isConnected !== false;
    });
    const returns = AppState.addEventListener('change', (state) => {
      if (state === 'active') setFailed(undefined);
    });
    return () => {
      unsubscribeStore();
      unsubscribeNetwork();
      returns.remove();
    };
  }, [isFailed]);
  return [failed, setFailed];
}

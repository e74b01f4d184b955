import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

const subscribe = (onChange: () => void) => {
  const subscription = AppState.addEventListener('change', onChange);
  return () => subscription.remove();
};
/** Whether the app is visible. */
export const useIsAppActive = () =>
  useSyncExternalStore(subscribe, () => AppState.currentState !== 'background');

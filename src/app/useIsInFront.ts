import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

const follow = (onChange: () => void) => {
  const subscription = AppState.addEventListener('change', onChange);
  return () => subscription.remove();
};
/** Whether the person looks at the app. */
export const useIsInFront = () =>
  useSyncExternalStore(follow, () => AppState.currentState !== 'background');

import { focusManager, hashKey, onlineManager, QueryClient } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { network } from '../platform/network';
import { currentUser } from './session';
import { currentLanguage } from './texts/translate';

/** Caches the data that screens load and that isn't in a slice. Cleared when the user signs out. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      // `RequestClient` already retries.
      retry: false,
      // Devices also reply without internet.
      networkMode: 'always',
      refetchOnReconnect: true,
      // Results depend on the user and the language, so these are part of every key.
      queryKeyHashFn: (key) => hashKey([currentUser()?.id, currentLanguage(), ...key]),
    },
  },
});

focusManager.setEventListener((setFocused) => {
  // Only "background" means that the user has left: system dialogs make the app "inactive".
  const following = AppState.addEventListener('change', (state) =>
    setFocused(state !== 'background'),
  );
  return () => following.remove();
});
onlineManager.setEventListener((setOnline) =>
  // A request sent before the internet can be reached would fail, and not be repeated.
  network.onChange(({ isConnected, isInternetReachable }) =>
    setOnline(isConnected !== false && isInternetReachable !== false),
  ),
);

import type { Network, NetworkState } from './types';

/** The browser stands for a phone in the Wi-Fi of the simulated house. */
const read = (): NetworkState =>
  navigator.onLine
    ? {
        type: 'wifi',
        isConnected: true,
        isInternetReachable: true,
        details: { ssid: 'Home', bssid: '02:00:00:00:00:01' },
      }
    : { type: 'none', isConnected: false, isInternetReachable: false, details: null };

export const network = {
  state: async () => read(),
  onChange(listener) {
    const report = () => listener(read());
    window.addEventListener('online', report);
    window.addEventListener('offline', report);
    report();
    return () => {
      window.removeEventListener('online', report);
      window.removeEventListener('offline', report);
    };
  },
} satisfies Network;

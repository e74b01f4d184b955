import type { OpenSettings } from './types';

const pages = {
  app: "the app's",
  location: 'its location',
  wifi: 'its Wi-Fi',
  bluetooth: 'its Bluetooth',
};

/** A browser has no such pages; it says what the phone would show. */
export const openSettings = {
  page: async (name) => window.alert(`Here the phone opens ${pages[name]} settings.`),
  link: async (_address) => {},
} satisfies OpenSettings;

import type { OpenSettings } from './types';

const pages = {
  app: "the app's",
  location: 'its location',
  wifi: 'its Wi-Fi',
  bluetooth: 'its Bluetooth',
};

/** Browsers have no settings pages to open; a dialog says what the phone would open. */
export const openSettings = {
  page: async (name) => window.alert(`Here the phone opens ${pages[name]} settings.`),
  link: async (_address) => {},
} satisfies OpenSettings;

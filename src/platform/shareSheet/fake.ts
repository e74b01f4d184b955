import type { Shared, ShareSheet } from './types';

/** What people gave to other apps. */
export const shared: Shared[] = [];

export const shareSheet = {
  async open(what) {
    shared.push(what);
    return true;
  },
} satisfies ShareSheet;

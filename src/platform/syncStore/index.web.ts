import type { SyncStore } from './types';

export const syncStore = {
  get: (key) => localStorage.getItem(key) ?? undefined,
  set: (key, text) => localStorage.setItem(key, text),
  delete: (key) => localStorage.removeItem(key),
} satisfies SyncStore;

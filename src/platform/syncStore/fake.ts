import type { SyncStore } from './types';

const texts = new Map<string, string>();

export const syncStore = {
  open: async () => {},
  get: (key) => texts.get(key),
  set: (key, text) => void texts.set(key, text),
  delete: (key) => void texts.delete(key),
} satisfies SyncStore;

import { createMMKV } from 'react-native-mmkv';
import type { SyncStore } from './types';

const store = createMMKV({ id: 'sovelan' });

export const syncStore = {
  get: (key) => store.getString(key),
  set: (key, text) => store.set(key, text),
  delete: (key) => void store.remove(key),
} satisfies SyncStore;

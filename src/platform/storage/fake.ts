import type { PlainStorage } from './types';

export const stored = new Map<string, string>();

export const plainStorage = {
  get: async (key) => stored.get(key) ?? null,
  set: async (key, text) => void stored.set(key, text),
  remove: async (key) => void stored.delete(key),
  keys: async () => [...stored.keys()],
} satisfies PlainStorage;

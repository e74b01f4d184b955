import type { PlainStorage } from './types';

// One record a key in the browser's database: its limit is far above that of local storage, which the
// caches of a large house would reach.
const open = new Promise<IDBDatabase>((ready, fail) => {
  const request = indexedDB.open('storage', 1);
  request.onupgradeneeded = () => request.result.createObjectStore('texts');
  request.onsuccess = () => ready(request.result);
  request.onerror = () => fail(request.error);
});
open.catch(() => {});

async function run<T>(mode: IDBTransactionMode, act: (texts: IDBObjectStore) => IDBRequest<T>) {
  const database = await open;
  return new Promise<T>((ready, fail) => {
    const request = act(database.transaction('texts', mode).objectStore('texts'));
    request.onsuccess = () => ready(request.result);
    request.onerror = () => fail(request.error);
  });
}

export const plainStorage = {
  get: async (key) => (await run('readonly', (texts) => texts.get(key))) ?? null,
  set: async (key, text) => void (await run('readwrite', (texts) => texts.put(text, key))),
  remove: async (key) => void (await run('readwrite', (texts) => texts.delete(key))),
  keys: async () => (await run('readonly', (texts) => texts.getAllKeys())).map(String),
} satisfies PlainStorage;

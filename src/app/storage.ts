import { AppState } from 'react-native';
import { plainStorage } from '../platform/storage';
import { vault } from '../platform/vault';
import { SEALED } from './constants/storageKeys';

// What the last write of a key will hold, so that a write that takes long never lands after a newer one.
const writes = new Map<string, Promise<void>>();

/** Writes a text; under a "sealed." key it is encrypted first. */
export function setText(key: string, text: string): Promise<void> {
  const earlier = writes.get(key) ?? Promise.resolve();
  const write = earlier
    .catch(() => {})
    .then(async () =>
      plainStorage.set(key, key.startsWith(SEALED) ? await vault.seal(text) : text),
    );
  writes.set(key, write);
  return write;
}

/** The text under a key, or null when there is none or it cannot be opened. */
export async function getText(key: string): Promise<string | null> {
  await writes.get(key)?.catch(() => {});
  try {
    const text = await plainStorage.get(key);
    return text === null || !key.startsWith(SEALED) ? text : await vault.open(text);
  } catch {
    return null;
  }
}

export function removeText(key: string): Promise<void> {
  pending.delete(key);
  const earlier = writes.get(key) ?? Promise.resolve();
  const write = earlier.catch(() => {}).then(() => plainStorage.remove(key));
  writes.set(key, write);
  return write;
}

/** Removes all that is stored or waits to be, except under these keys. */
export async function forgetAllBut(kept: ReadonlySet<string>): Promise<void> {
  for (const key of [...pending.keys()]) if (!kept.has(key)) pending.delete(key);
  const keys = new Set([...writes.keys(), ...(await plainStorage.keys())]);
  await Promise.allSettled([...keys].filter((key) => !kept.has(key)).map(removeText));
}

/** Stores a value as JSON. Not waiting for it is fine: a failed write leaves the older value. */
export const setLocalStorage = (key: string, value: unknown): Promise<void> =>
  setText(key, JSON.stringify(value) ?? 'null');

/** The value under a key, or null when there is none or it is damaged. */
export async function getLocalStorage<T>(key: string): Promise<T | null> {
  const text = await getText(key);
  if (text === null) return null;
  try {
    return JSON.parse(text) as T;
  } catch {
    return null;
  }
}

/** ms; a cache is written soon after its first change, then at most once in a while */
const SOON = 300;
const PAUSE = 3000;
let lastFlush = 0;
const pending = new Map<string, () => unknown>();
let timer: ReturnType<typeof setTimeout> | undefined;

/**
 * Stores what `read` gives a little later. For caches that follow the store: however many messages change
 * them, they are written now and then.
 */
export function writeSoon(key: string, read: () => unknown) {
  pending.set(key, read);
  const wait = Math.max(SOON, lastFlush + PAUSE - Date.now());
  // The phone's clock may have been set back.
  timer ??= setTimeout(flushWrites, Math.min(wait, PAUSE));
}

/**
 * Writes what waits, which also happens when the app leaves the foreground. One entry after the other: the
 * screen moves on between them.
 */
export async function flushWrites(): Promise<void> {
  clearTimeout(timer);
  timer = undefined;
  lastFlush = Date.now();
  for (const key of [...pending.keys()]) {
    const read = pending.get(key);
    // It may have been removed while the one before was written.
    if (!read) continue;
    pending.delete(key);
    try {
      await setLocalStorage(key, read());
    } catch {
      // The older value stays.
    }
  }
}

AppState.addEventListener('change', (state) => {
  if (state !== 'active') flushWrites();
});

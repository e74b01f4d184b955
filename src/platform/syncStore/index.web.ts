import { vault } from '../vault';
import type { SyncStore } from './types';

// A browser encrypts only in its own time: the texts are kept here, and a sealed copy of them all follows.
const COPY = 'sealed.sync';
let texts: Record<string, string> = {};
let opening: Promise<void> | undefined;
let saves = Promise.resolve();
let isWaiting = false;

async function read() {
  try {
    const copy = localStorage.getItem(COPY);
    if (copy) texts = { ...JSON.parse(await vault.open(copy)), ...texts };
  } catch {
    // Sealed by a key that is gone, or kept by a browser that keeps nothing.
  }
}

function open() {
  opening ??= read();
  return opening;
}

function save() {
  if (isWaiting) return;
  isWaiting = true;
  saves = saves
    .then(open)
    .then(async () => {
      isWaiting = false;
      localStorage.setItem(COPY, await vault.seal(JSON.stringify(texts)));
    })
    .catch(() => {});
}

export const syncStore = {
  open,
  get: (key) => texts[key],
  set(key, text) {
    if (texts[key] === text) return;
    texts[key] = text;
    save();
  },
  delete(key) {
    delete texts[key];
    save();
  },
} satisfies SyncStore;

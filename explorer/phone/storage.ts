import { plainStorage } from '../app';

/** While there are any, the phone is full: what is stored stays, and nothing new can be written. */
let shortages = 0;
export const isStorageFull = () => shortages > 0;

/** Lets the phone's storage run out of space. Returns a function that ends this. */
export function fillStorage() {
  shortages++;
  return () => void shortages--;
}

export function installStorage() {
  const { set } = plainStorage;
  const write: typeof set = async (key, text) => {
    if (isStorageFull()) throw new Error('No space left on the phone');
    return set(key, text);
  };
  Object.assign(plainStorage, { set: write });
}

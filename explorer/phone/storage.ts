import { appStore, plainStorage } from '../app';

/** While there are any, the phone is full: what is stored stays, and nothing new can be written. */
let shortages = 0;
const isStorageFull = () => shortages > 0;

const waiting = () => appStore.getState().outbox.jobs.map(({ id }) => id);
/** The changes that were waiting, and thus stored, when the phone became full */
let stored: string[] = [];

/** Lets the phone's storage run out of space. Returns a function that ends this. */
export function fillStorage() {
  if (!isStorageFull()) stored = waiting();
  shortages++;
  return () => void shortages--;
}

/** Whether there are waiting changes that the phone can't store. */
export const hasUnstorable = () => isStorageFull() && waiting().some((id) => !stored.includes(id));

export function installStorage() {
  const { set } = plainStorage;
  const write: typeof set = async (key, text) => {
    if (isStorageFull()) throw new Error('No space left on the phone');
    return set(key, text);
  };
  Object.assign(plainStorage, { set: write });
}

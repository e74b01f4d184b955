import { KEY_UNFINISHED_LOCKS } from '../app/constants/storageKeys';
import type { Id } from '../app/records';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import type { LockTimes } from '../device/frames/lockWords';
import type { LockLimit } from '../platform/lockSdk/types';
import type { AddedCredential } from './credentials/credential';

/** A credential that opens a lock already, while the lock cloud does not list it yet. */
export interface Learned {
  lockId: number;
  method: number;
  /** the digits of a code, or the number that the lock gave to a card or a finger */
  number: string;
  name: string;
  limit: LockLimit;
}

/** New lock data that the server does not have yet: the old opens nothing any more. */
export interface Renewed {
  lockId: number;
  lockData: string;
}

/** A lock that was taken into use and stands in no house yet. */
export interface NewLock {
  /** who has set it up */
  userId: Id;
  mac: string;
  name: string;
  lockData: string;
  /** once the lock cloud knows it */
  lockId?: number;
  keyId?: number;
}

/** An electronic key that somebody has, while the lock's record on the server does not name it. */
interface SentKey {
  rootId: string;
  personId: Id;
  /** missing when the lock cloud has not said whether it was made */
  keyId?: Id;
}

/** A credential that opens one of the maker's locks, while the server does not list it yet. */
interface Taught {
  rootId: string;
  credential: AddedCredential;
}

/** Credentials that one of the maker's locks no longer takes, by their numbers on the server, which still lists them. */
interface Forgotten {
  rootId: string;
  ids: Id[];
}

/** When one of the maker's locks stands open, while the server has an older word. */
export interface HeldOpen {
  rootId: string;
  passageMode: LockTimes;
  /** that older word: once the server says something else, another phone has told it */
  before?: LockTimes;
}

interface Unfinished {
  credentials: readonly Learned[];
  lockData: readonly Renewed[];
  newLocks: readonly NewLock[];
  keys: readonly SentKey[];
  taught: readonly Taught[];
  forgotten: readonly Forgotten[];
  heldOpen: readonly HeldOpen[];
}

let kept: Unfinished = {
  ...{ credentials: [], lockData: [], newLocks: [], keys: [] },
  ...{ taught: [], forgotten: [], heldOpen: [] },
};
const keep = (changes: Partial<Unfinished>) => {
  kept = { ...kept, ...changes };
  return setLocalStorage(KEY_UNFINISHED_LOCKS, kept);
};

/**
 * What has happened on locks and still has to be told to a server. Locks forget nothing by themselves, so it is
 * noted right after the lock's answer and outlives the app.
 */
export const unfinished = <K extends keyof Unfinished>(what: K): Unfinished[K] => kept[what];

export const noteUnfinished = <K extends keyof Unfinished>(what: K, entry: Unfinished[K][number]) =>
  keep({ [what]: [...kept[what], entry] });

export const settle = <K extends keyof Unfinished>(what: K, entry: Unfinished[K][number]) =>
  keep({ [what]: (kept[what] as readonly unknown[]).filter((one) => one !== entry) });

export async function restoreUnfinished() {
  kept = { ...kept, ...(await getLocalStorage<Unfinished>(KEY_UNFINISHED_LOCKS)) };
}

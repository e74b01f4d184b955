import { withTimeout } from '../../app/helpers/async';
import type { DeviceRecord, Id } from '../../app/records';
import { ignoreFailure } from '../../platform/ignoreFailure';

/** Locks that are being unlocked through a hub or a cloud, by id */
const unlocking = new Map<Id, Promise<unknown>>();

/** Call this with everything that unlocks a lock from afar. */
export function trackUnlocking<T>({ id }: DeviceRecord, pending: Promise<T>): Promise<T> {
  const ended = pending
    .catch(ignoreFailure)
    .finally(() => unlocking.get(id) === ended && unlocking.delete(id));
  unlocking.set(id, ended);
  return pending;
}

/** ms; then the lock is locked anyway */
const MAX_DELAY = 15_000;

/** Wait for this before locking over Bluetooth. Otherwise, a slow server would unlock the door again afterwards. */
export const whenUnlocked = ({ id }: DeviceRecord): Promise<unknown> =>
  withTimeout(Promise.resolve(unlocking.get(id)), MAX_DELAY, undefined);

import { withTimeout } from '../../app/helpers/async';
import type { DeviceRecord, Id } from '../../app/records';
import { ignoreFailure } from '../../platform/ignoreFailure';

// A command can reach a lock over Bluetooth or from afar, through a hub or a cloud. If one way is slow, a newer command
// would overtake it on the other way, and the door would end up as the user no longer wants it.

/** ms; then the newer command is sent anyway */
const MAX_DELAY = 15_000;

function createOperations() {
  const running = new Map<Id, Promise<unknown>>();
  return {
    /** Call this with each operation. Returns `operation`. */
    track<T>({ id }: DeviceRecord, operation: Promise<T>): Promise<T> {
      const ended = operation
        .catch(ignoreFailure)
        .finally(() => running.get(id) === ended && running.delete(id));
      running.set(id, ended);
      return operation;
    },
    /** Resolves when the latest operation of the lock has ended. */
    whenEnded: ({ id }: DeviceRecord): Promise<unknown> =>
      withTimeout(Promise.resolve(running.get(id)), MAX_DELAY, undefined),
  };
}

/** Wait for this before locking over Bluetooth. */
export const unlockingFromAfar = createOperations();
/** Wait for this before unlocking from afar. */
export const lockingNearby = createOperations();

import { type BeginStep, lockSdkOver } from './steps';
import type { LockSdk } from './types';

let locks: BeginStep | undefined;

/** Gives the phone of a test the locks that the simulator plays, in memory. Without them all steps fail. */
export const plugLocks = (played: BeginStep) => {
  locks = played;
};

export const lockSdk = lockSdkOver((call, on) => {
  if (locks) return locks(call, on);
  queueMicrotask(() => on.close('There are no locks'));
  return { close: () => {} };
}) satisfies LockSdk;

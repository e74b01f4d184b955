import { lockSdkOver } from './steps';
import type { LockSdk } from './types';

const MISSING = -2;

/**
 * The platform gives its SDK to the makers of locks only, and this build has none: every step says so. A native
 * module with these steps takes the place of this file's answer.
 */
export const lockSdk = lockSdkOver((_call, { event }) => {
  const message = 'This version of the app cannot speak to locks of this maker over Bluetooth.';
  queueMicrotask(() => event({ is: 'failed', code: MISSING, message }));
  return { close: () => {} };
}, false) satisfies LockSdk;

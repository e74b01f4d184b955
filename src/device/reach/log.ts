import type { DeviceRecord } from '../../app/records';

/** Prints what happens to a device, in development builds. */
export function logDevice({ name }: DeviceRecord, text: string) {
  if (__DEV__ && process.env.NODE_ENV !== 'test') console.debug(`${name} ${text}`);
}

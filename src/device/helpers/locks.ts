import type { DeviceRecord, Numeric } from '../../app/records';
import { extraOf } from '../extraOf';
import { FunctionCustom } from '../FunctionCustom';

type Device = DeviceRecord | null | undefined;

declare module '../../app/records' {
  interface DeviceRecord {
    /** locks with Wi-Fi: it is off except for a moment now and then, so that the cloud cannot reach them */
    savingMode?: boolean;
    /** the lock data of the person's own key, for a lock that somebody shares with him */
    ownLockData?: string;
    /** A lock as its hub sees it: 1 while it is in reach. Undefined while nobody hears the hub. */
    onlineLock?: Numeric;
  }
}

/** What the lock platform needs to speak to a lock. `lockData` opens it: never log it. */
export interface TTlockLockData {
  lockData: string;
  lockId: number;
  keyId?: number;
  type?: string;
}

const dataOf = (device: Device) => extraOf(device).ttlock_data as TTlockLockData | undefined;

export const getTtlockLockIdByDevice = (device: Device): number | undefined =>
  dataOf(device)?.lockId;
/** Who was given a key of his own opens the lock with that one, as far as it lets him. */
export const getLockDataByDevice = (device: Device): string =>
  device?.ownLockData || (dataOf(device)?.lockData ?? '');
export const getListTtlockLockFromHouse = (devices: readonly DeviceRecord[]): DeviceRecord[] =>
  devices.filter((device) => FunctionCustom.isTypeTTSlock(device.root_type));

/** The root ids of these locks begin with their MAC address. */
export const formatMACAddressByRootIdTTlock = (rootId: string): string =>
  rootId.slice(0, 12).toUpperCase().match(/../g)?.join(':') ?? '';

/** Does it keep its Wi-Fi switched off? Undefined as long as the lock has told nobody. */
export const isRivolockSavingMode = (device: Device): boolean | undefined =>
  device?.savingMode ?? (extraOf(device).savingMode as boolean | undefined);

/** A trace of what the lock platform answered, for developers only. */
export function trayLogTTlock(code: unknown, message: unknown, tag = '') {
  if (__DEV__) console.warn('lock', tag, code, message);
}

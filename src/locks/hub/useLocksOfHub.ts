import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { locksOfHub } from './membership';

const isSameList = (a: readonly DeviceRecord[], b: readonly DeviceRecord[]) =>
  a.length === b.length && a.every((lock, at) => lock === b[at]);

/** The locks in a hub's care, as they are now. */
export const useLocksOfHub = (hub: DeviceRecord) =>
  useAppSelector((state) => locksOfHub(hub, state), isSameList);

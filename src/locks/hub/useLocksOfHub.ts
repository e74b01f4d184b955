import { useCallback, useEffect } from 'react';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { askForState } from '../../device/askForState';
import { watchSilence } from '../../device/control';
import { getDeviceById } from '../../device/lookup';
import { locksOfHub } from './membership';

const isSameList = (a: readonly DeviceRecord[], b: readonly DeviceRecord[]) =>
  a.length === b.length && a.every((lock, at) => lock === b[at]);

/** The locks in a hub's care, as they are now. */
export const useLocksOfHub = (hub: DeviceRecord) =>
  useAppSelector((state) => locksOfHub(hub, state), isSameList);

/** The same for a screen that shows how they are: the hub is asked when it opens, and with `ask`. */
export function useHub(hub: DeviceRecord) {
  const { id } = hub;
  const ask = useCallback(() => {
    const now = getDeviceById(id);
    if (!now) return;
    watchSilence(now);
    askForState([now]);
  }, [id]);
  useEffect(ask, [ask]);
  return { locks: useLocksOfHub(hub), ask };
}

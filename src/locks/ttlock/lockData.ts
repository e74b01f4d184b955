import type { DeviceDataExtra, DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import { getTtlockLockIdByDevice, type TTlockLockData } from '../../device/helpers/locks';
import { noteUnfinished, type Renewed, settle, unfinished } from '../unfinished';
import { updateLockDataRivoLock } from './actions';
import { insist } from './insist';

/** Its number at the lock cloud. */
export function lockIdOf(lock: DeviceRecord): number {
  const lockId = getTtlockLockIdByDevice(lock);
  if (lockId === undefined) throw translate('RIVOLock.noLockData');
  return lockId;
}

// A lock that gets new lock data forgets the old at once: the newest has to survive whatever fails afterwards.

const isOf =
  (lock: DeviceRecord) =>
  ({ lockId }: Renewed) =>
    lockId === getTtlockLockIdByDevice(lock);

const withLockData = (extra: DeviceDataExtra, lockData: string): DeviceDataExtra => ({
  ...extra,
  ttlock_data: { ...(extra.ttlock_data as TTlockLockData), lockData },
});

/** The server may still have the old one. */
export function completeLockData(lock: DeviceRecord) {
  const renewed = unfinished('lockData').findLast(isOf(lock));
  if (renewed) lock.data_extra = withLockData(extraOf(lock), renewed.lockData);
}

/** Takes over what a lock has just given, on this phone. */
export async function keepLockData(lock: DeviceRecord, lockData: string) {
  const lockId = getTtlockLockIdByDevice(lock);
  if (lockId === undefined) return;
  await noteUnfinished('lockData', { lockId, lockData });
  appStore.dispatch(changeDevice(lock, { data_extra: withLockData(extraOf(lock), lockData) }));
}

/** Tells the house and the lock cloud. What fails is told when the house is loaded again. */
export async function shareLockData(lock: DeviceRecord) {
  const entries = unfinished('lockData').filter(isOf(lock));
  const newest = entries.at(-1);
  if (!newest) return;
  const { lockId, lockData } = newest;
  await insist(() =>
    changeDataExtra(lock, (extra) => void Object.assign(extra, withLockData(extra, lockData))),
  );
  await insist(() => updateLockDataRivoLock(lockId, lockData));
  for (const entry of entries) await settle('lockData', entry);
}

import { ROOT_TYPE_SMART_RIVOLOCK } from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { lockSdk } from '../../platform/lockSdk';
import type { FoundLock } from '../../platform/lockSdk/types';
import { type NewLock, noteUnfinished, settle, unfinished } from '../unfinished';
import {
  addTTlockToServerSovelan,
  deleteTtlockDeviceFromTTlockServer,
  registerAccountTTlock,
  ttlockInitialize,
} from './actions';

/** What the lock cloud and the house call a lock until somebody names it. */
const CLOUD_NAME = 'ZOV_ttlock';
const FIRST_NAME = 'slock v2';

export const rootIdOf = ({ mac }: Pick<NewLock, 'mac'>): string =>
  (mac.replaceAll(':', '') + ROOT_TYPE_SMART_RIVOLOCK).toLowerCase();

/** Locks of this person that were taken into use and then could not be saved. */
export const unsavedLocks = (): NewLock[] =>
  unfinished('newLocks').filter(({ userId }) => equalVal(userId, currentUser()?.id));

/** From now on the lock opens with its lock data alone: that is noted before anything else can fail. */
export async function takeIntoUse({ mac, version, name }: FoundLock): Promise<NewLock> {
  const lockData = await lockSdk.initLock({ mac, version });
  const lock = { userId: currentUser()?.id ?? '', mac, name, lockData };
  await noteUnfinished('newLocks', lock);
  return lock;
}

async function advance(lock: NewLock, fields: Partial<NewLock>): Promise<NewLock> {
  const advanced = { ...lock, ...fields };
  await noteUnfinished('newLocks', advanced);
  await settle('newLocks', lock);
  return advanced;
}

/**
 * Makes the lock known at the lock cloud and in the house. After a failure it goes on where it has stopped.
 * `onAccount` is told that the person has an account of the lock cloud now.
 */
export async function saveNewLock(
  { mac }: NewLock,
  onAccount: () => void,
): Promise<DeviceRecord[]> {
  const user = currentUser();
  const lock = unsavedLocks().find((one) => one.mac === mac);
  if (!user || !lock) throw translate('tokenSessionTimeOut');
  if (!equalVal(user.isHasTTlock, 1)) {
    await registerAccountTTlock(user);
    onAccount();
  }
  const known =
    lock.lockId === undefined
      ? await advance(lock, await ttlockInitialize(CLOUD_NAME, lock.lockData))
      : lock;
  const { lockData, lockId = 0, keyId = 0 } = known;
  const { data } = await addTTlockToServerSovelan(FIRST_NAME, rootIdOf(known), {
    ...{ lockData, lockId, keyId },
  });
  await settle('newLocks', known);
  return data;
}

/** Makes it a new lock again, which anybody can set up. */
export async function giveUp(lock: NewLock) {
  await lockSdk.resetLock(lock.lockData);
  if (lock.lockId !== undefined)
    await deleteTtlockDeviceFromTTlockServer(lock.lockId).catch(() => {
      // Nobody opens it by that any more.
    });
  await settle('newLocks', lock);
}

import { showAlert } from '../../app/alert';
import { getUsernameTTlockWithCodeCompany } from '../../app/cloudNames';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { changeDevice } from '../../device/changes';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import type { DeviceSharing } from '../../device/family';
import { getTtlockLockIdByDevice } from '../../device/helpers/locks';
import { isOwenDevice } from '../../device/rights';
import {
  deleteEkeyTTlock,
  type ElectronicKey,
  ekeySendTTlock,
  listEkeyTTlock,
  registerAccountTTlockWithAsyncByAccShare,
} from './actions';

/** ms that a key holds unless it is taken back: 14600 days */
const KEY_HOLDS = 14_600 * 24 * 3600 * 1000;

/** The keys of all people with whom a lock is shared. Everybody who has the lock sees them: without lock data. */
type Keys = Record<string, Pick<ElectronicKey, 'keyId'> | undefined>;
const keysOf = (lock: DeviceRecord) => (extraOf(lock).data_lock_share ?? {}) as Keys;
const nameOf = (userId: Id) => `rivolock_${userId}`;

/** The key of somebody with whom the lock is shared: he opens it with that one, and the owner can take it back. */
export async function takeOwnKey(lock: DeviceRecord) {
  const name = nameOf(currentUser()?.id ?? '');
  if (isOwenDevice(lock) || (lock.ownLockData && keysOf(lock)[name])) return;
  const lockId = getTtlockLockIdByDevice(lock);
  const key = (await listEkeyTTlock()).find((one) => one.lockId === lockId);
  if (!key) return;
  appStore.dispatch(changeDevice(lock, { ownLockData: key.lockData }));
  await changeDataExtra(lock, (extra) => {
    extra.data_lock_share = { ...(extra.data_lock_share as Keys), [name]: { keyId: key.keyId } };
  });
}

async function takeBack(lock: DeviceRecord, personId: Id) {
  const name = nameOf(personId);
  const key = keysOf(lock)[name];
  if (!key) throw new Error('The key is not known');
  await deleteEkeyTTlock(key.keyId);
  await changeDataExtra(lock, (extra) => {
    extra.data_lock_share = { ...(extra.data_lock_share as Keys), [name]: undefined };
  });
}

/** The user does without a lock that somebody shares with him. */
export async function giveOwnKeyBack(lock: DeviceRecord) {
  const key = keysOf(lock)[nameOf(currentUser()?.id ?? '')];
  if (key) await deleteEkeyTTlock(key.keyId);
}

/** Who shares a lock sends an electronic key to the other one's account at the lock cloud. */
export const lockSharing: DeviceSharing = {
  async grant(lock, person) {
    const lockId = getTtlockLockIdByDevice(lock);
    if (lockId === undefined) throw translate('RIVOLock.noLockData');
    if (!equalVal(person.isHasTTlock, 1)) await registerAccountTTlockWithAsyncByAccShare(person);
    const name = `${lock.name}_${person.name}_share`;
    const receiver = getUsernameTTlockWithCodeCompany(person);
    await ekeySendTTlock(lockId, receiver, name, Date.now(), Date.now() + KEY_HOLDS);
  },
  async withdraw(lock, personId) {
    try {
      await takeBack(lock, personId);
    } catch {
      // The owner has to know that a key to his door is still around.
      showAlert({
        title: translate('warning'),
        message: translate('RIVOLock.keyRemains', { name: lock.name }),
        buttons: [{ text: translate('ok') }],
      });
    }
  },
  accept: takeOwnKey,
};

import { getUsernameTTlockWithCodeCompany } from '../../app/cloudNames';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id, UserRecord } from '../../app/records';
import { Unanswered } from '../../app/server/exchange';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { serverNow } from '../../app/time';
import { oneByOne } from '../../app/waiting';
import { changeDevice } from '../../device/changes';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import type { DeviceSharing } from '../../device/family';
import { getTtlockLockIdByDevice } from '../../device/helpers/locks';
import { getDeviceById } from '../../device/lookup';
import { isOwenDevice } from '../../device/rights';
import { noteUnfinished, settle, unfinished } from '../unfinished';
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
interface NotedKey {
  keyId: Id;
  /** what else he was given, of which the owner's phone has not heard */
  more?: Id[];
}
type Keys = Record<string, NotedKey | undefined>;
const keysOf = (lock: DeviceRecord) => (extraOf(lock).data_lock_share ?? {}) as Keys;
const NAME = 'rivolock_';
const nameOf = (userId: Id) => `${NAME}${userId}`;

/** The numbers of all keys that somebody has noted. */
const idsOf = (key: NotedKey | undefined): Id[] => (key ? [key.keyId, ...(key.more ?? [])] : []);

const noteKey = (lock: DeviceRecord, personId: Id, key: NotedKey | undefined) =>
  changeDataExtra(lock, (extra) => {
    extra.data_lock_share = { ...(extra.data_lock_share as Keys), [nameOf(personId)]: key };
  });

const ownerKeyOf = (lock: DeviceRecord) =>
  (extraOf(lock).ttlock_data as { keyId?: Id } | undefined)?.keyId;

/** The keys to a lock that the cloud has given to the user; never the one of its owner. */
async function ownKeys(lock: DeviceRecord): Promise<ElectronicKey[]> {
  const lockId = getTtlockLockIdByDevice(lock);
  const ownerKey = ownerKeyOf(lock);
  return (await listEkeyTTlock()).filter(
    (key) => key.lockId === lockId && !equalVal(key.keyId, ownerKey),
  );
}

/**
 * The key of somebody with whom the lock is shared: he opens it with that one, and the owner can take it back. False when
 * the owner has not given him one.
 */
export async function takeOwnKey(lock: DeviceRecord): Promise<boolean> {
  const userId = currentUser()?.id ?? '';
  const known = keysOf(lock)[nameOf(userId)];
  if (isOwenDevice(lock) || (lock.ownLockData && known)) return true;
  const keys = await ownKeys(lock);
  const key = keys.find(({ keyId }) => equalVal(keyId, known?.keyId)) ?? keys.at(-1);
  if (!key) return false;
  appStore.dispatch(changeDevice(lock, { ownLockData: key.lockData }));
  const more = keys.filter((one) => one !== key).map(({ keyId }) => keyId);
  if (more.length > 0 || !equalVal(key.keyId, known?.keyId))
    await noteKey(lock, userId, { keyId: key.keyId, ...(more.length > 0 && { more }) });
  return true;
}

/** The user does without a lock that somebody shares with him, however often it was. */
export async function giveOwnKeyBack(lock: DeviceRecord) {
  if (isOwenDevice(lock)) return;
  for (const { keyId } of await ownKeys(lock)) await deleteEkeyTTlock(keyId);
}

const inTurn = oneByOne();

/** Sends somebody a key, in place of one that he may have. */
async function sendKey(lock: DeviceRecord, person: UserRecord) {
  const lockId = getTtlockLockIdByDevice(lock);
  if (lockId === undefined) throw translate('RIVOLock.noLockData');
  if (!equalVal(person.isHasTTlock, 1)) await registerAccountTTlockWithAsyncByAccShare(person);
  const name = `${lock.name}_${person.name}_share`;
  const receiver = getUsernameTTlockWithCodeCompany(person);
  const { id: personId } = person;
  const rootId = lock.root_id;
  const start = serverNow();
  const keyId = await ekeySendTTlock(lockId, receiver, name, start, start + KEY_HOLDS).catch(
    async (error) => {
      if (error instanceof Unanswered) await noteUnfinished('keys', { rootId, personId });
      throw error;
    },
  );
  // Until the server knows of a key the phone does. One is enough: an earlier one is taken back.
  const earlier = idsOf(keysOf(getDeviceById(lock.id) ?? lock)[nameOf(personId)]);
  const sent = { rootId, personId, keyId };
  await noteUnfinished('keys', sent);
  for (const one of earlier) await noteUnfinished('keys', { rootId, personId, keyId: one });
  await noteKey(lock, personId, { keyId });
  await settle('keys', sent);
  // What cannot be taken back now goes with the share.
  await takeSentBack(lock, personId).catch(() => {});
}

/** Who shares a lock sends an electronic key to the other one's account at the lock cloud. */
export const lockSharing: DeviceSharing = {
  grant: (lock, person) => inTurn(() => sendKey(lock, person)),
  async withdraw(lock, personId) {
    await takeSentBack(lock, personId);
    const unheard = sentTo(lock, personId);
    const key = keysOf(lock)[nameOf(personId)];
    // Only his own phone knows the number of such a key, and notes it with the lock.
    if (!key && unheard.length > 0) throw new Unanswered();
    if (!key) return;
    for (const keyId of idsOf(key)) await deleteEkeyTTlock(keyId);
    for (const one of unheard) await settle('keys', one);
    // It opens nothing any more, whether the server hears of it or not.
    await noteKey(lock, personId, undefined).catch(() => {});
  },
  given: (lock) =>
    Object.entries(keysOf(lock)).flatMap(([name, key]) => (key ? name.slice(NAME.length) : [])),
  accept: async (lock) => {
    await takeOwnKey(lock);
  },
  toLeave: (lock) => ({
    ttlock_data: { lockId: getTtlockLockIdByDevice(lock), keyId: ownerKeyOf(lock) },
  }),
};

/** The keys of a person that only this phone knows. */
const sentTo = (lock: DeviceRecord, personId: Id) =>
  unfinished('keys').filter(
    (key) => key.rootId === lock.root_id && equalVal(key.personId, personId),
  );

async function takeSentBack(lock: DeviceRecord, personId: Id) {
  for (const key of sentTo(lock, personId))
    if (key.keyId !== undefined) {
      await deleteEkeyTTlock(key.keyId);
      await settle('keys', key);
    }
}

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

/** What somebody with whom a lock is shared has been given. */
interface NotedKey {
  /** missing as long as nobody has told it */
  keyId?: Id;
  more?: Id[];
  /** The cloud has not told whether it has made another one. His own phone looks, and notes all that he has. */
  isUnheard?: true;
}
/** Everybody who has the lock sees them: without lock data. */
type Keys = Record<string, NotedKey | undefined>;
const keysOf = (lock: DeviceRecord) => (extraOf(lock).data_lock_share ?? {}) as Keys;
const NAME = 'rivolock_';
const nameOf = (userId: Id) => `${NAME}${userId}`;

/** The numbers of all keys that somebody has noted. */
const idsOf = ({ keyId, more = [] }: NotedKey = {}): Id[] =>
  keyId === undefined ? more : [keyId, ...more];
const notedAs = ([keyId, ...more]: readonly Id[], isUnheard = false): NotedKey => ({
  ...(keyId !== undefined && { keyId }),
  ...(more.length > 0 && { more }),
  ...(isUnheard && { isUnheard }),
});

/** Changes what is noted for somebody, who may have nothing any more. */
const noteKey = (
  lock: DeviceRecord,
  personId: Id,
  change: (known: NotedKey | undefined) => NotedKey | undefined,
) =>
  changeDataExtra(lock, (extra) => {
    const keys = (extra.data_lock_share ?? {}) as Keys;
    const name = nameOf(personId);
    extra.data_lock_share = { ...keys, [name]: change(keys[name]) };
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
  if (isOwenDevice(lock) || (lock.ownLockData && known && !known.isUnheard)) return true;
  const keys = await ownKeys(lock);
  const key = keys.find(({ keyId }) => equalVal(keyId, known?.keyId)) ?? keys.at(-1);
  if (key) appStore.dispatch(changeDevice(lock, { ownLockData: key.lockData }));
  const ids = [...new Set([key, ...keys])].flatMap((one) => one?.keyId ?? []);
  if (known?.isUnheard || ids.length > 1 || (key && !equalVal(key.keyId, known?.keyId)))
    await noteKey(lock, userId, () => (key ? notedAs(ids) : undefined));
  return !!key;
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
      if (error instanceof Unanswered) await noteUnheard(lock, personId);
      throw error;
    },
  );
  // Until the server knows of a key the phone does.
  const sent = { rootId, personId, keyId };
  await noteUnfinished('keys', sent);
  const unheard = sentTo(lock, personId).filter((key) => key.keyId === undefined);
  let earlier: Id[] = [];
  await noteKey(lock, personId, (known) => {
    earlier = idsOf(known);
    return notedAs([keyId, ...earlier], known?.isUnheard || unheard.length > 0);
  });
  for (const one of [sent, ...unheard]) await settle('keys', one);
  // One is enough. What cannot be taken back now goes with the share.
  await takeEarlierBack(lock, personId, earlier).catch(() => {});
}

/** The owner's other phones, and that of the person, learn of it from the lock's record. */
async function noteUnheard(lock: DeviceRecord, personId: Id) {
  const unheard = { rootId: lock.root_id, personId };
  await noteUnfinished('keys', unheard);
  const noting = noteKey(lock, personId, (known) => notedAs(idsOf(known), true));
  await noting.then(
    () => settle('keys', unheard),
    () => {
      // This phone knows it.
    },
  );
}

async function takeEarlierBack(lock: DeviceRecord, personId: Id, earlier: readonly Id[]) {
  await takeSentBack(lock, personId);
  if (earlier.length === 0) return;
  for (const keyId of earlier) await deleteEkeyTTlock(keyId);
  await noteKey(lock, personId, (known) =>
    notedAs(
      idsOf(known).filter((id) => !earlier.some((one) => equalVal(one, id))),
      known?.isUnheard,
    ),
  );
}

/** Who shares a lock sends an electronic key to the other one's account at the lock cloud. */
export const lockSharing: DeviceSharing = {
  grant: (lock, person) => inTurn(() => sendKey(lock, person)),
  async withdraw(lock, personId) {
    await takeSentBack(lock, personId);
    const key = keysOf(lock)[nameOf(personId)];
    for (const keyId of idsOf(key)) await deleteEkeyTTlock(keyId);
    const isUnheard = key?.isUnheard || sentTo(lock, personId).length > 0;
    // These open nothing any more, whether the server hears of it or not.
    if (key)
      await noteKey(lock, personId, () => (isUnheard ? notedAs([], true) : undefined)).catch(
        () => {},
      );
    // Only his own phone knows the number of such a key, and notes it once he has the lock.
    if (isUnheard) throw new Unanswered();
  },
  given: (lock) =>
    Object.entries(keysOf(lock)).flatMap(([name, key]) =>
      idsOf(key).length > 0 ? name.slice(NAME.length) : [],
    ),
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

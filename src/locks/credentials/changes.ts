import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { changeDevice } from '../../device/changes';
import { getDeviceById } from '../../device/lookup';
import { LIFETIME_PERMANENT_RIVOLOCK } from '../constants';
import { limitText, type Period, timesOf } from '../parts/period';
import { askLock } from '../slock/command';
import { SmartLockCmd } from '../slock/SmartLockCmd';
import { noteUnfinished, settle, unfinished } from '../unfinished';
import {
  type AddedCredential,
  type CredentialLists,
  credentialsOf,
  digitsOf,
  isUsed,
  type Method,
  methodOf,
  ONE_TIME,
  sealDigits,
  type UnlockCredential,
  VALID,
} from './credential';
import { forgetParts } from './lists';
import { addDataUnlock, deleteArrData } from './requests';

// The lock learns and forgets first; the server follows. All of it fails with a text for the person.

/** ms that a person has to put a card or a finger to the lock */
const PATIENCE = 30_000;
/** ms for which an answer counts, though nobody waits for it any more: the lock has done what it says */
const COUNTS = 120_000;

/** Stops waiting after a while; what follows from the answer happens all the same. */
function soon<T>(answer: Promise<T>): Promise<T> {
  answer.catch(() => {});
  const silence = pause(PATIENCE).then(() => {
    throw translate('slock.noAnswer');
  });
  return Promise.race([answer, silence]);
}

const keepLists = (lock: DeviceRecord, change: (lists: CredentialLists) => CredentialLists) => {
  const { dataSvxLock } = getDeviceById(lock.id) ?? lock;
  // One entry alone would look like the whole list.
  appStore.dispatch(changeDevice(lock, dataSvxLock ? { dataSvxLock: change(dataSvxLock) } : {}));
};

/** Puts a record in the place of the one with the same number in the lock. */
function keepRecord(lock: DeviceRecord, record: UnlockCredential) {
  const name = methodOf(record.unlock_method)?.list;
  if (!name) return;
  const isOther = ({ unlock_id }: UnlockCredential) => !equalVal(unlock_id, record.unlock_id);
  keepLists(lock, (lists) => ({
    ...lists,
    [name]: [...(lists[name] ?? []).filter(isOther), record],
  }));
}

interface NewCredential {
  method: number;
  name: string;
  /** of a password */
  digits: string;
  period: Period;
}

// `result` of the lock's answer
const ADDED = 1;
const EXISTS = 2;

/** The lock learns a password, or the card or finger that is put to it next. */
export function addCredential(lock: DeviceRecord, wanted: NewCredential): Promise<void> {
  const { method, name, digits, period } = wanted;
  const { lifetime } = period;
  const times = timesOf(period);
  const { startTime, endTime, dow } = times;
  const command = SmartLockCmd.getCmdAddMethodUnlock(
    ...([method, name, digits, startTime, endTime, JSON.stringify(dow), lifetime] as const),
  );
  const isAnswer = (reply: { method?: unknown; result?: unknown }) =>
    equalVal(reply.method, method) && reply.result !== undefined;
  const learn = async () => {
    const { id, card, result } = await askLock(lock, command, { timeout: COUNTS, isAnswer });
    if (!equalVal(result, ADDED)) {
      const { exists, failed } = methodOf(method) as Method;
      throw translate(equalVal(result, EXISTS) ? exists : failed);
    }
    const record = {
      unlock_method: String(method),
      unlock_id: String(id),
      name,
      password: sealDigits(lock, digits),
      unlock_type: String(lifetime),
      status: VALID,
      card_id: String(card ?? ''),
      limit_time: limitText(times),
    };
    await list(lock, record);
  };
  return soon(learn());
}

/** Lists what the lock takes already. What the server cannot note now is told to it later (`requests.ts`). */
async function list(lock: DeviceRecord, credential: AddedCredential) {
  const entry = { rootId: lock.root_id, credential };
  await noteUnfinished('taught', entry);
  try {
    const { data } = await addDataUnlock(lock, credential);
    await settle('taught', entry);
    keepRecord(lock, data);
  } catch {
    // It stands in the list, which says so.
    appStore.dispatch(changeDevice(lock, {}));
  }
}

/** Forgets it on the phone and on the server; one that is away hears of it later. */
async function forget(lock: DeviceRecord, { unlock_id }: UnlockCredential) {
  const isIt = (other: { unlock_id: string }) => equalVal(other.unlock_id, unlock_id);
  for (const entry of unfinished('taught'))
    if (entry.rootId === lock.root_id && isIt(entry.credential)) await settle('taught', entry);
  const { dataSvxLock = {} } = getDeviceById(lock.id) ?? lock;
  const ids = Object.values(dataSvxLock).flatMap((list) => list.filter(isIt).map(({ id }) => id));
  if (ids.length > 0) {
    const entry = { rootId: lock.root_id, ids };
    await noteUnfinished('forgotten', entry);
    await deleteArrData(lock, ids).then(
      () => settle('forgotten', entry),
      () => {},
    );
  }
  const without = ([name, list]: [string, UnlockCredential[]]) => [
    name,
    list.filter((other) => !isIt(other)),
  ];
  keepLists(lock, (lists) => Object.fromEntries(Object.entries(lists).map(without)));
}

/** Takes a credential back. The lock has to forget it first, except for a code that is used up anyway. */
export function removeCredential(lock: DeviceRecord, credential: UnlockCredential): Promise<void> {
  const isUsedUp = equalVal(credential.unlock_method, ONE_TIME) && isUsed(credential);
  const command = SmartLockCmd.getCmdRemovePsw(credential.unlock_id);
  const remove = async () => {
    if (!isUsedUp) {
      const { result } = await askLock(lock, command, { timeout: COUNTS });
      if (equalVal(result, 0)) throw translate('slock.refused');
    }
    await forget(lock, credential);
  };
  return soon(remove());
}

const isFree = ({ name, unlock_id }: UnlockCredential) => name === '' && !equalVal(unlock_id, 0);

/** Gives somebody a one-time code out of the lock's pool; the server notes the name. Gives the digits. */
export async function handOutCode(lock: DeviceRecord, name: string): Promise<string> {
  const free = credentialsOf(getDeviceById(lock.id) ?? lock, ONE_TIME).find(isFree);
  if (!free) throw translate('slock.noFreeCode');
  const { data } = await addDataUnlock(lock, {
    ...{ unlock_method: String(ONE_TIME), unlock_id: free.unlock_id, name },
    ...{ password: free.password, card_id: free.card_id, limit_time: free.limit_time },
    ...{ unlock_type: String(LIFETIME_PERMANENT_RIVOLOCK), status: VALID },
  });
  keepRecord(lock, data);
  return digitsOf(lock, free);
}

/** Has the lock tell all that it knows of one method. The server's lists follow (`lists.ts`). */
export async function reloadFromLock(lock: DeviceRecord, method: number) {
  forgetParts(lock, method);
  await askLock(lock, SmartLockCmd.getCmdGetListPswByMethodId(method), {
    timeout: PATIENCE,
    isAnswer: (reply) => equalVal(reply.method, method) && equalVal(reply.left, 0),
  });
}

/** free one-time codes below which the lock makes new ones */
const LOW = 10;
export const isPoolLow = (lock: DeviceRecord) =>
  !!lock.dataSvxLock && credentialsOf(lock, ONE_TIME).filter(isFree).length < LOW;

/** Fills up the pool of one-time codes. Those that somebody has been given stay valid. */
export async function refillCodes(lock: DeviceRecord) {
  await askLock(lock, SmartLockCmd.getCmdResetListOncePsw());
  await reloadFromLock(lock, ONE_TIME);
}

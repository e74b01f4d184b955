import type { DeviceRecord } from '../../../app/records';
import { translate } from '../../../app/texts/translate';
import { serverNow } from '../../../app/time';
import { formatMACAddressByRootIdTTlock, getLockDataByDevice } from '../../../device/helpers/locks';
import { lockSdk } from '../../../platform/lockSdk';
import { LockFailure, type LockLimit, NOT_IN_LOCK } from '../../../platform/lockSdk/types';
import { type Learned, noteUnfinished, settle, unfinished } from '../../unfinished';
import { keyboardPwdGetRandomTTlock } from '../actions';
import { historyByTypeRivoLock } from '../history';
import { insist } from '../insist';
import { lockIdOf } from '../lockData';
import {
  type CyclicChoice,
  getStatePswOne,
  INTERVAL,
  ONE_TIME,
  PERMANENT,
  readCyclicChoice,
} from './passcodeTypes';
import { type Access, FINGERPRINT, PASSCODE, wayOf } from './ways';

// The lock decides who comes in, its cloud only lists them. So nothing may open a lock that stands in no list,
// and nothing leaves the list before the lock has forgotten it.

async function save(learned: Learned) {
  await wayOf(learned.method).save(learned);
  await settle('credentials', learned);
}

const unlistedOf = (lockId: number, method: number) =>
  unfinished('credentials').filter((one) => one.lockId === lockId && one.method === method);

const accessOf = ({ number, name, limit }: Learned): Access => ({
  ...{ number, name, start: limit.start, end: limit.end, cyclic: limit.cyclic ?? [] },
  type: limit.end ? INTERVAL : PERMANENT,
});

/** What the cloud does not list though the lock takes it. */
export const unlisted = (lock: DeviceRecord, method: number): Access[] =>
  unlistedOf(lockIdOf(lock), method).map(accessOf);

/** Who may open the lock in one way, as its cloud lists them. */
export async function loadAccess(lock: DeviceRecord, method: number): Promise<Access[]> {
  const lockId = lockIdOf(lock);
  // What could not be listed earlier comes first.
  for (const learned of unlistedOf(lockId, method)) await save(learned).catch(() => {});
  const listed = await wayOf(method).list(lockId);
  return method === PASSCODE ? markUsed(lock, listed) : listed;
}

async function markUsed(lock: DeviceRecord, codes: Access[]): Promise<Access[]> {
  if (!codes.some(({ type }) => type === ONE_TIME)) return codes;
  // Without the history a code counts as new until its time is over.
  const events = await historyByTypeRivoLock(lock).catch(() => []);
  const used = new Set(events.filter(({ isDone }) => isDone).map(({ code }) => code));
  return codes.map((code) => ({ ...code, isUsed: used.has(code.number) }));
}

interface NewAccess {
  method: number;
  name: string;
  /** of a code that is typed in */
  digits: string;
  limit: LockLimit;
}

/** Lets somebody open the lock. What the cloud cannot list is taken out of the lock again. */
export async function addAccess(lock: DeviceRecord, wanted: NewAccess): Promise<void> {
  const { method, name, digits, limit } = wanted;
  const lockId = lockIdOf(lock);
  const lockData = getLockDataByDevice(lock);
  const way = wayOf(method);
  const number = await way.learn(lockData, limit, digits);
  const learned = { lockId, method, number, name, limit };
  await noteUnfinished('credentials', learned);
  try {
    await insist(() => save(learned));
  } catch (error) {
    await way.forget(lockData, number).catch(() => {
      throw translate('RIVOLock.notListed', { name });
    });
    await settle('credentials', learned);
    throw error;
  }
}

/** A code that the cloud has made: locks work out by themselves which ones they take, also while nobody is near. */
const isMadeByCloud = ({ type }: Access) => type !== PERMANENT && type !== INTERVAL;

/** It says that it has none such. Codes of the cloud may open it all the same, until their time is over. */
const isForgotten = (error: unknown, method: number, access: Access) =>
  error instanceof LockFailure &&
  error.errorCode === NOT_IN_LOCK &&
  (method !== PASSCODE ||
    !isMadeByCloud(access) ||
    (access.type === ONE_TIME && getStatePswOne(access) === 'RIVOLock.expired'));

/** Has the lock forget a code, card or finger, and only then the cloud. */
export async function removeAccess(lock: DeviceRecord, method: number, access: Access) {
  const lockId = lockIdOf(lock);
  const way = wayOf(method);
  await way.forget(getLockDataByDevice(lock), access.number).catch((error) => {
    if (!isForgotten(error, method, access)) throw error;
  });
  for (const learned of unlistedOf(lockId, method))
    if (learned.number === access.number) await settle('credentials', learned);
  const { id } = access;
  if (id !== undefined) await insist(() => way.remove(lockId, id));
}

/** A code that opens the lock once, within the next hours. */
export const makeCodeOnce = (lock: DeviceRecord, name: string) =>
  keyboardPwdGetRandomTTlock(lockIdOf(lock), serverNow(), null, ONE_TIME, name);

/** A code for certain hours on certain days of the week. */
export function makeCyclicCode(lock: DeviceRecord, name: string, choice: CyclicChoice) {
  const hours = readCyclicChoice(choice);
  if (typeof hours === 'string') throw translate(hours);
  return keyboardPwdGetRandomTTlock(lockIdOf(lock), ...hours, choice.type, name);
}

/** The fingers that the lock itself knows and this list does not. */
export async function findFingers(lock: DeviceRecord, listed: readonly Access[]) {
  const mac = formatMACAddressByRootIdTTlock(lock.root_id);
  const text = await lockSdk.getFingerprints(getLockDataByDevice(lock), mac);
  const known = new Set([...listed, ...unlisted(lock, FINGERPRINT)].map(({ number }) => number));
  const found: { fingerprintNumber: unknown; startDate?: unknown; endDate?: unknown }[] =
    JSON.parse(text);
  return found
    .map(
      (finger): Access => ({
        number: String(finger.fingerprintNumber),
        name: translate('unknown'),
        ...{ type: PERMANENT, cyclic: [], isOnlyInLock: true },
        start: Number(finger.startDate) || 0,
        end: Number(finger.endDate) || 0,
      }),
    )
    .filter(({ number }) => !known.has(number));
}

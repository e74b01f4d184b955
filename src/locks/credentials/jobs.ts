import { decodeBase64Name } from '../../app/helpers/base64';
import { equalVal } from '../../app/helpers/values';
import { refused, temporary } from '../../app/messages/errors';
import type { JobType } from '../../app/outbox/job';
import { cancelJob } from '../../app/outbox/outbox';
import { pendingJobs } from '../../app/outbox/slice';
import type { DeviceRecord } from '../../app/records';
import { loadNow } from '../../app/server/change';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import type { LockTimes } from '../../device/frames/lockMessages';
import { ignoreFailure } from '../../platform/ignoreFailure';
import type { Lifetime } from '../constants';
import { type Addition, addOrFind, unconfirmedOf } from '../parts/adding';
import {
  type LockRef,
  loadedRecordOf,
  recordOf,
  refOf,
  submitConfirmed,
  submitCredential,
} from '../parts/jobs';
import { LOCK_TIMEOUT, withinTimeout } from '../parts/lockTimeout';
import { limitText } from '../parts/period';
import { requestFromLock } from '../slock/command';
import { SmartLockCmd } from '../slock/SmartLockCmd';
import {
  type AddedCredential,
  type Method,
  methodOf,
  sealDigits,
  type UnlockCredential,
  VALID,
} from './credential';
import { readFromLock } from './reported';
import { addDataUnlock, credentialsQuery, deleteArrData } from './requests';

// The lock decides who can open it; the server only lists the credentials. So the server's list must follow every
// change that the lock has accepted.

const keyOf = ({ lock }: { lock: LockRef }) => `credentials ${lock.id}`;

/** Saves a credential that the lock has accepted. If the server refuses it, deletes it from the lock again. */
export const saveCredential: JobType<{ lock: LockRef; credential: AddedCredential }> = {
  name: 'saveLockCredential',
  key: keyOf,
  run: ({ data: { lock, credential } }) => addDataUnlock(lock, credential),
  async undo({ data: { lock, credential } }) {
    const record = loadedRecordOf(lock);
    if (!record) return;
    await requestFromLock(linked(record), SmartLockCmd.getCmdRemovePsw(credential.unlock_id));
  },
  title: ({ lock, credential }) =>
    translate('job.addAccess', { name: credential.name, lock: lock.name }),
};

/** Returns the lock if the phone is connected to it. Jobs don't search for locks: the user may be far away. */
function linked(lock: DeviceRecord): DeviceRecord {
  if (!lock.devicesBle) throw temporary('slock.notLinked');
  return lock;
}

export interface NewCredential extends Addition {
  times: LockTimes;
  lifetime: Lifetime;
  /** `unlock_id` of each credential that was listed before. */
  before: readonly string[];
}

/** What a lock reports about a new credential. */
interface Added {
  id: unknown;
  card?: unknown;
}

// Values of `result` in the lock's reply.
const RESULT_ADDED = 1;
const RESULT_EXISTS = 2;

/** ms; locks store passwords immediately */
const PASSWORD_TIMEOUT = 10_000;
/** ms in which the user may still present a card, after the app has stopped waiting */
const LATE_REPLY_TIME = 120_000;

/** Adds a password to the lock, or the next card or fingerprint that the user presents to it. */
async function teachLock(data: NewCredential): Promise<Added> {
  const { method, name, digits, lifetime } = data;
  const { startTime, endTime, dow } = data.times;
  const lock = recordOf(data.lock);
  const period = [startTime, endTime, JSON.stringify(dow), lifetime] as const;
  const replying = requestFromLock(
    lock,
    SmartLockCmd.getCmdAddMethodUnlock(method, name, digits, ...period),
    {
      timeout: LATE_REPLY_TIME,
      // Some locks don't repeat the method.
      isReply: ({ method: learned = method, result }) =>
        equalVal(learned, method) && result !== undefined,
    },
  );
  const limit = digits ? PASSWORD_TIMEOUT : LOCK_TIMEOUT;
  const { id, card, result } = await withinTimeout(replying, limit).catch((error) => {
    replying.then(() => readFromLock(lock, method)).catch(ignoreFailure);
    throw error;
  });
  if (equalVal(result, RESULT_ADDED)) return { id, card };
  const { exists, failed } = methodOf(method) as Method;
  throw refused(equalVal(result, RESULT_EXISTS) ? exists : failed);
}

/** Finds a credential in the lock; undefined if the lock doesn't have it. */
export async function findAdded(data: NewCredential): Promise<Added | undefined> {
  const { method, name, digits, before } = data;
  const lock = loadedRecordOf(data.lock);
  return (
    (lock &&
      (await readFromLock(linked(lock), method)).findLast(
        (entry) =>
          decodeBase64Name(entry.name) === name &&
          (!digits || entry.pass === digits) &&
          !before.includes(String(entry.id)),
      )) ??
    undefined
  );
}

const credentialIn = (
  { lock, method, name, digits, times, lifetime }: NewCredential,
  { id, card }: Added,
): AddedCredential => ({
  unlock_method: String(method),
  unlock_id: String(id),
  name,
  password: sealDigits(lock, digits),
  unlock_type: String(lifetime),
  status: VALID,
  card_id: String(card ?? ''),
  limit_time: limitText(times),
});

/** Adds a credential to the lock, then starts `saveCredential`. */
export const addCredentialToLock: JobType<NewCredential, unknown> = {
  name: 'addLockCredential',
  key: ({ lock, method, name, digits }) => `new credential ${lock.id} ${method} ${name} ${digits}`,
  run(job) {
    const { lock, name } = job.data;
    return addOrFind(job, {
      add: () => teachLock(job.data),
      find: () => findAdded(job.data),
      save: (added) =>
        submitCredential(saveCredential, { lock, credential: credentialIn(job.data, added) }, name),
    });
  },
  title: ({ lock, name }) => translate('job.addAccess', { name, lock: lock.name }),
};

interface Deletion {
  lock: LockRef;
  name: string;
  /** The credential's number in the lock, which may use it for a new one later. */
  unlockId: string;
}
const isDeleted =
  ({ unlockId, name }: Deletion) =>
  (credential: AddedCredential) =>
    equalVal(credential.unlock_id, unlockId) && credential.name === name;

/** Deletes a credential on the server after it was deleted from the lock. */
export const deleteCredential: JobType<Deletion> = {
  name: 'deleteLockCredential',
  key: keyOf,
  async run({ data }) {
    const { lock } = data;
    const deleted = (await loadNow(credentialsQuery(lock))).filter(isDeleted(data));
    if (deleted.length > 0)
      await deleteArrData(
        lock,
        deleted.map(({ id }) => id),
      );
  },
  title: ({ lock, name }) => translate('job.deleteAccess', { name, lock: lock.name }),
};

/** Credentials that are in the lock but not on the server yet. */
const unsavedOf = ({ id }: DeviceRecord) =>
  pendingJobs(saveCredential, undefined, true).filter(({ data }) => data.lock.id === id);

/** The credentials of one unlock method: the server's list, plus all changes that the server hasn't received yet. */
export function credentialsOf(lock: DeviceRecord, method: number): readonly UnlockCredential[] {
  const list = methodOf(method)?.list;
  const listed = (list && lock.dataSvxLock?.[list]) ?? [];
  const deletions = pendingJobs(deleteCredential).filter(({ data }) => data.lock.id === lock.id);
  const unsaved = unsavedOf(lock)
    .filter(({ data }) => equalVal(data.credential.unlock_method, method))
    .map(({ data: { credential } }) => ({
      ...credential,
      id: `in lock ${credential.unlock_id}`,
      isUnsaved: true,
    }));
  const isNew = ({ name, before }: NewCredential) =>
    !listed.some((one) => one.name === name && !before.includes(one.unlock_id));
  const unconfirmed = unconfirmedOf(addCredentialToLock, lock, method)
    .filter(({ data }) => isNew(data))
    .map(({ id, data }) => ({
      ...credentialIn(data, { id }),
      id,
      isUnconfirmed: true,
    }));
  const isCurrent = (one: UnlockCredential) =>
    !deletions.some(({ data }) => isDeleted(data)(one)) &&
    !unsaved.some(({ unlock_id }) => equalVal(unlock_id, one.unlock_id));
  return [...listed.filter(isCurrent), ...unsaved, ...unconfirmed];
}

export function useCredentials(lock: DeviceRecord, method: number) {
  useAppSelector(({ outbox }) => outbox.jobs);
  return credentialsOf(lock, method);
}

/** Starts `deleteCredential`, and cancels saving the credential if that is still pending. */
export async function forgetCredential(
  lock: DeviceRecord,
  { unlock_id, name }: Pick<UnlockCredential, 'unlock_id' | 'name'>,
) {
  const saving = unsavedOf(lock).filter(({ data }) =>
    equalVal(data.credential.unlock_id, unlock_id),
  );
  await Promise.all(saving.map(cancelJob));
  await submitConfirmed(deleteCredential, { lock: refOf(lock), name, unlockId: unlock_id });
}

import { decodeBase64Name } from '../../app/helpers/base64';
import { equalVal } from '../../app/helpers/values';
import { isRefusal } from '../../app/messages/errors';
import type { JobType } from '../../app/outbox/job';
import { addJob } from '../../app/outbox/outbox';
import type { DeviceRecord } from '../../app/records';
import { loadNow } from '../../app/server/change';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { setStateConfigLock } from '../../bluetooth/lockSlice';
import type { LockEntry, LockMessages } from '../../device/frames/lockMessages';
import { getDeviceById } from '../../device/records/lookup';
import { type LockRef, recordOf, refOf } from '../parts/jobs';
import { limitText } from '../parts/period';
import {
  type AddedCredential,
  byMethod,
  digitsOf,
  isUsed,
  ONE_TIME,
  sealDigits,
  type UnlockCredential,
  USED,
  VALID,
} from './credential';
import { credentialsOf } from './jobs';
import { addReported } from './reported';
import { addArrDataUnlock, addDataUnlock, credentialsQuery } from './requests';

/**
 * Adds the names of one-time codes, which only the server knows, to the lock's list. Marks named codes as used if the
 * lock no longer has them.
 */
function mergeWithKnown(lock: DeviceRecord, method: number, entries: readonly LockEntry[]) {
  const known = credentialsOf(lock, method);
  const inLock = entries.map((entry): AddedCredential => {
    const before = known.find(
      // After a reset, the lock uses the numbers again for other codes.
      (one) =>
        equalVal(one.unlock_id, entry.id) &&
        (!entry.pass || !one.password || digitsOf(lock, one) === entry.pass),
    );
    return {
      unlock_method: String(method),
      unlock_id: String(entry.id),
      name: decodeBase64Name(entry.name) || (before?.name ?? ''),
      password: entry.pass ? sealDigits(lock, entry.pass) : (before?.password ?? ''),
      unlock_type: String(entry.type),
      status: VALID,
      card_id: entry.card ?? '',
      limit_time: limitText(entry),
    };
  });
  const isGone = ({ unlock_id }: AddedCredential) =>
    !inLock.some((credential) => credential.unlock_id === String(unlock_id));
  const used = method === ONE_TIME ? known.filter((one) => one.name && isGone(one)) : [];
  return [...inLock, ...used.map((credential) => ({ ...credential, status: USED }))];
}

/** Handles a lock's report about the credential that was used. Marks an assigned one-time code as used. */
export async function handleUse(lock: DeviceRecord, method: unknown, number: unknown) {
  if (Number(method) !== ONE_TIME) return;
  const code = (await loadNow(credentialsQuery(lock))).find(
    ({ unlock_method, unlock_id }) =>
      equalVal(unlock_method, ONE_TIME) && unlock_id === String(number),
  );
  if (!code?.name || isUsed(code)) return;
  const { id: _, timecreate, timeupdate, ...credential } = code;
  await addDataUnlock(lock, { ...credential, status: USED });
}

interface ReportedList {
  lock: LockRef;
  method: number;
  entries: readonly LockEntry[];
  /**
   * `unlock_id` of each credential that the server had when the lock sent `entries`. If the server now has other
   * credentials, `entries` is outdated.
   */
  before: readonly string[];
}
const numbersIn = (all: readonly UnlockCredential[], method: number) =>
  all
    .filter((one) => equalVal(one.unlock_method, method))
    .map(({ unlock_id }) => unlock_id)
    .sort();

/** Replaces the credentials of one method on the server with those in the lock. */
export const saveCredentialList: JobType<ReportedList> = {
  name: 'saveLockCredentialList',
  key: ({ lock }) => `credentials ${lock.id}`,
  async run({ isRetry, data: { lock, method, entries, before } }) {
    try {
      // Load first: another phone may have assigned codes, and their names would be overwritten.
      const saved = await loadNow(credentialsQuery(lock));
      if (isRetry && String(numbersIn(saved, method)) !== String(before)) return;
      const record = { ...recordOf(lock), dataSvxLock: byMethod(saved) };
      await addArrDataUnlock(lock, method, mergeWithKnown(record, method, entries));
    } catch (error) {
      // Ignore refusals: some users aren't allowed to change the server's list.
      if (!isRefusal(error)) throw error;
    }
  },
  title: ({ lock }) => translate('job.lockSettings', { lock: lock.name }),
};

/** Handles a list of credentials from the lock, which may arrive in parts. */
export async function handleCredentialList(
  lock: DeviceRecord,
  { method, list, left }: LockMessages[4],
) {
  const entries = addReported(lock, method, list);
  if (!entries || left > 0) return;
  const saved = Object.values(getDeviceById(lock.id)?.dataSvxLock ?? {}).flat();
  const before = numbersIn(saved, method);
  await addJob(saveCredentialList, { lock: refOf(lock), method, entries, before });
  // The setup screen of a new lock waits until the one-time codes have arrived.
  if (method === ONE_TIME) appStore.dispatch(setStateConfigLock(true));
}

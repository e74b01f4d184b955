import { equalVal } from '../../app/helpers/values';
import type { JobType } from '../../app/outbox/job';
import { cancelJob } from '../../app/outbox/outbox';
import { pendingJobs } from '../../app/outbox/slice';
import type { DeviceRecord, Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { type LockRef, loadedRecordOf, recordOf, refOf, submitConfirmed } from '../parts/jobs';
import { requestFromLock } from '../slock/command';
import { SmartLockCmd } from '../slock/SmartLockCmd';
import { type AddedCredential, methodOf, type UnlockCredential } from './credential';
import { addDataUnlock, changeLists, deleteArrData, getDataUnlock } from './requests';

// The lock decides who can open it; the server only lists the credentials. So the server's list must follow every
// change that the lock has accepted.

const keyOf = ({ lock }: { lock: LockRef }) => `credentials ${lock.id}`;

/** Saves a credential that the lock has accepted. If the server refuses it, deletes it from the lock again. */
export const saveCredential: JobType<{ lock: LockRef; credential: AddedCredential }> = {
  name: 'saveLockCredential',
  key: keyOf,
  async run({ data: { lock, credential } }) {
    await addDataUnlock(lock, credential);
  },
  async undo({ data: { lock, credential } }) {
    const record = loadedRecordOf(lock);
    if (!record) return;
    if (!record.devicesBle) throw new Error('The lock is not connected');
    await requestFromLock(record, SmartLockCmd.getCmdRemovePsw(credential.unlock_id));
  },
  title: ({ lock, credential }) =>
    translate('job.addAccess', { name: credential.name, lock: lock.name }),
};

interface Deletion {
  lock: LockRef;
  name: string;
  /** Ids on the server. */
  ids: readonly Id[];
  /**
   * The credential's number in the lock. Only set if the app hadn't finished saving the credential on the server. The
   * server may have stored it anyway, with an id that is not in `ids`.
   */
  unlockId?: string;
}

/** Deletes a credential on the server after it was deleted from the lock. */
export const deleteCredential: JobType<Deletion> = {
  name: 'deleteLockCredential',
  key: keyOf,
  async run({ data: { lock, name, ids, unlockId } }) {
    const isUnsaved = (one: UnlockCredential) =>
      equalVal(one.unlock_id, unlockId) && one.name === name;
    const lists = unlockId === undefined ? {} : await getDataUnlock(recordOf(lock));
    const unsaved = Object.values(lists)
      .flat()
      .filter(isUnsaved)
      .map(({ id }) => id);
    const all = [...ids, ...unsaved];
    if (all.length > 0) await deleteArrData(lock, all);
    const isLeft = ({ id }: UnlockCredential) => !all.some((one) => equalVal(one, id));
    changeLists(lock, (known) =>
      Object.fromEntries(Object.entries(known).map(([key, list]) => [key, list.filter(isLeft)])),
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
  const deleted = new Set(
    pendingJobs(deleteCredential)
      .filter(({ data }) => data.lock.id === lock.id)
      .flatMap(({ data }) => data.ids.map(String)),
  );
  const unsaved = unsavedOf(lock)
    .filter(({ data }) => equalVal(data.credential.unlock_method, method))
    .map(({ data: { credential } }) => ({
      ...credential,
      id: `in lock ${credential.unlock_id}`,
      isUnsaved: true,
    }));
  const isReplaced = ({ unlock_id }: UnlockCredential) =>
    unsaved.some((one) => equalVal(one.unlock_id, unlock_id));
  return [...listed.filter((one) => !deleted.has(String(one.id)) && !isReplaced(one)), ...unsaved];
}

export function useCredentials(lock: DeviceRecord, method: number) {
  useAppSelector(({ outbox }) => outbox.jobs);
  return credentialsOf(lock, method);
}

/** Starts `deleteCredential`, and cancels saving the credential if that is still pending. */
export async function forgetCredential(
  lock: DeviceRecord,
  { unlock_id, name, isUnsaved }: UnlockCredential,
) {
  const hasSameNumber = (one: { unlock_id: string }) => equalVal(one.unlock_id, unlock_id);
  const saving = unsavedOf(lock).filter(({ data }) => hasSameNumber(data.credential));
  await Promise.all(saving.map(cancelJob));
  const ids = Object.values(lock.dataSvxLock ?? {}).flatMap((list) =>
    list.filter(hasSameNumber).map(({ id }) => id),
  );
  await submitConfirmed(deleteCredential, {
    lock: refOf(lock),
    name,
    ids,
    ...(isUnsaved && { unlockId: unlock_id }),
  });
}

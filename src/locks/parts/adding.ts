import { refused, temporary } from '../../app/messages/errors';
import type { Job, JobType, RunningJob } from '../../app/outbox/job';
import { addJob, retryJob } from '../../app/outbox/outbox';
import { pendingJobs } from '../../app/outbox/slice';
import type { DeviceRecord } from '../../app/records';
import type { LockRef } from './jobs';

// A lock may add a credential although its reply is lost. So the change is stored before the lock receives the command,
// and the app looks for the credential in the lock until it knows whether it is there.

/** A credential that the lock hasn't confirmed yet. */
export interface Addition {
  lock: LockRef;
  method: number;
  name: string;
  /** Empty for cards and fingerprints. */
  digits: string;
  /** The credential was found in the lock. Another job saves it on the server. */
  isFound?: boolean;
}

interface Steps<C> {
  /** Adds the credential to the lock. */
  add: () => Promise<C>;
  /** Looks for the credential in the lock. Rejects if the lock is out of reach. */
  find: () => Promise<C | undefined>;
  save: (credential: C) => Promise<void>;
}

/** Runs the job for an `Addition`. Resolves to an error for the user if the credential was not added. */
export async function addOrFind<C>(
  { isRetry, data, save: keep }: RunningJob<Addition>,
  { add, find, save }: Steps<C>,
): Promise<unknown> {
  let reason: unknown;
  const setReason = (error: unknown) => {
    reason = error;
  };
  const credential = (isRetry ? undefined : await add().catch(setReason)) ?? (await find());
  if (credential) {
    const refusal = save(credential).catch((error) => error);
    await keep({ isFound: true });
    return refusal;
  }
  if (isRetry && !data.isFound) throw refused('slock.notAdded');
  return reason;
}

type AdditionType<D extends Addition> = JobType<D, unknown>;

const isSame = (one: Addition, other: Addition) =>
  one.lock.id === other.lock.id &&
  one.method === other.method &&
  one.name === other.name &&
  one.digits === other.digits;

/** Adds a credential to a lock. If an earlier attempt has done so, only looks for it. */
export async function submitAddition<D extends Addition>(type: AdditionType<D>, data: D) {
  const earlier = pendingJobs(type).find((job) => isSame(job.data, data));
  let outcome = earlier && (await retryJob(type, earlier, { onEnd: () => true }));
  if (!outcome || outcome.is === 'refused') outcome = await addJob(type, data);
  if (outcome.is === 'pending') throw temporary('slock.notConfirmed', { name: data.name });
  const reason = outcome.is === 'done' ? outcome.result : outcome.reason;
  if (reason) throw reason;
}

/** Credentials that a lock may have, although it hasn't confirmed them. */
export const unconfirmedOf = <D extends Addition>(
  type: AdditionType<D>,
  { id }: DeviceRecord,
  method: number,
): readonly Job<D>[] =>
  pendingJobs(type).filter(
    ({ data }) => data.lock.id === id && data.method === method && !data.isFound,
  );

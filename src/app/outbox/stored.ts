import { ignoreFailure } from '../../platform/ignoreFailure';
import { plainStorage } from '../../platform/storage';
import { KEY_OUTBOX } from '../constants/storageKeys';
import { getLocalStorage, removeText, setLocalStorage } from '../storage';
import { appStore } from '../store';
import type { Job } from './job';
import { setJobs } from './slice';

// Each job is stored on its own: a full phone keeps what it has, but can't store anything new.

const keyOf = (id: string) => `${KEY_OUTBOX}${id}`;
const jobs = () => appStore.getState().outbox.jobs;

/** Ids of the jobs that are stored, perhaps without their latest steps */
const stored = new Set<string>();
/** Ids of the unstored jobs that the user knows about. */
const reported = new Set<string>();

/** Ids grow, because the jobs are restored in this order, even if the phone's clock was set back. */
let lastId = 0;
export function newJobId() {
  lastId = Math.max(Date.now(), lastId + 1, (Number(jobs().at(-1)?.id) || 0) + 1);
  return String(lastId);
}

/** Stores the latest versions of jobs. Returns the ids of those that don't fit. */
async function store(ids: readonly string[]): Promise<string[]> {
  const failed: string[] = [];
  const storeOne = async (job: Job) => {
    try {
      await setLocalStorage(keyOf(job.id), job);
      stored.add(job.id);
    } catch (error) {
      ignoreFailure(error);
      failed.push(job.id);
    }
  };
  await Promise.all(
    jobs()
      .filter(({ id }) => ids.includes(id))
      .map(storeOne),
  );
  return failed;
}

async function forget(id: string) {
  await removeText(keyOf(id)).catch(ignoreFailure);
  stored.delete(id);
}

/** Updates the jobs in the store and in the phone's storage. If the storage is full, new ones last until the app closes. */
export async function keepJobs(next: readonly Job[]) {
  const earlier = jobs();
  appStore.dispatch(setJobs(next));
  // Store new jobs before those that they replace are deleted: if the app is closed meanwhile, one of them is left.
  const failed = await store(next.filter((job) => !earlier.includes(job)).map(({ id }) => id));
  const gone = earlier.map(({ id }) => id).filter((id) => !next.some((job) => job.id === id));
  // After a restart, the app would repeat changes that are complete, cancelled or replaced.
  await Promise.all([...gone, ...failed].map(forget));
  // There may be space now.
  await store(failed);
}

/**
 * Stores what a job has done. If the storage is full, the earlier version stays: after a restart, the job continues as
 * if the app had been closed before this step was stored.
 */
export async function updateJob(id: string, changes: Partial<Job>) {
  appStore.dispatch(setJobs(jobs().map((job) => (job.id === id ? { ...job, ...changes } : job))));
  await store([id]);
}

/** Tries again to store the jobs. Returns those that would be lost if the app closed, each of them only once. */
export async function findUnstored(): Promise<Job[]> {
  const ids = jobs().flatMap(({ id }) => (stored.has(id) ? [] : id));
  await store(ids);
  // Those that were added meanwhile are just being stored.
  const lost = jobs().filter(({ id }) => ids.includes(id) && !stored.has(id) && !reported.has(id));
  for (const { id } of lost) reported.add(id);
  return lost;
}

/** The jobs that were stored when the app was closed, oldest first. */
export async function readJobs(): Promise<(Job | null)[]> {
  const keys = (await plainStorage.keys()).filter((key) => key.startsWith(KEY_OUTBOX)).sort();
  for (const key of keys) stored.add(key.slice(KEY_OUTBOX.length));
  return Promise.all(keys.map((key) => getLocalStorage<Job>(key)));
}

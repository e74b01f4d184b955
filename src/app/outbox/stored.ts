import { ignoreFailure, orElse } from '../../platform/ignoreFailure';
import { KEY_OUTBOX } from '../constants/storageKeys';
import { removeText, setLocalStorage } from '../storage';
import { appStore } from '../store';
import type { Job } from './job';
import { setJobs } from './slice';

const jobs = () => appStore.getState().outbox.jobs;

/** Whether the phone's storage contains the latest jobs. */
let isStored = true;
/** Ids of the unstored jobs that the user knows about. */
const reported = new Set<string>();

const write = () =>
  jobs().length > 0 ? setLocalStorage(KEY_OUTBOX, jobs()) : removeText(KEY_OUTBOX);

/** Updates the jobs in the store and in the phone's storage. If the storage is full, they last until the app closes. */
export async function keepJobs(next: readonly Job[]) {
  appStore.dispatch(setJobs(next));
  isStored = await write()
    // Delete the previous list: after a restart, the app would repeat changes that are complete or cancelled.
    .catch((error) => {
      ignoreFailure(error);
      return removeText(KEY_OUTBOX).then(write);
    })
    .then(() => true)
    .catch(orElse(false));
  if (isStored) reported.clear();
}

/** Tries again to store the jobs. Returns those that would be lost if the app closed, each of them only once. */
export async function findUnstored(): Promise<Job[]> {
  if (!isStored) await keepJobs(jobs());
  if (isStored) return [];
  const lost = jobs().filter(({ id }) => !reported.has(id));
  for (const { id } of lost) reported.add(id);
  return lost;
}

import type { Id } from '../records';
import { keepState, RESET_USER, slice } from '../slice';
import { appStore, type RootState, useAppSelector } from '../store';
import type { Job, JobType } from './job';

export interface OutboxState {
  /** Jobs of all users of this phone, oldest first. */
  jobs: readonly Job[];
}

declare module '../store' {
  interface RootState {
    outbox: OutboxState;
  }
}

const SET_JOBS = 'SET_JOBS';
export const setJobs = (jobs: readonly Job[]) => ({ type: SET_JOBS, jobs });

export const outboxReducer = slice<OutboxState>(
  { jobs: [] },
  {
    [SET_JOBS]: (_, { jobs }: { jobs: readonly Job[] }) => ({ jobs }),
    [RESET_USER]: keepState,
  },
);

const NONE: readonly never[] = [];
/** Cached selections, by list of jobs, then by type and user. Selectors return the same array until a job changes. */
const selections = new WeakMap<readonly Job[], Map<string, readonly Job[]>>();

function select(
  jobs: readonly Job[],
  type: string,
  userId: Id | undefined,
  includesUndone: boolean,
): readonly Job[] {
  if (jobs.length === 0) return NONE;
  const known = selections.get(jobs) ?? new Map<string, readonly Job[]>();
  selections.set(jobs, known);
  const key = `${type} ${userId} ${includesUndone}`;
  const selected =
    known.get(key) ??
    jobs.filter(
      (job) =>
        job.type === type &&
        String(job.userId) === String(userId) &&
        (includesUndone || !job.isUndone),
    );
  known.set(key, selected);
  return selected;
}

/**
 * The user's changes of one type that have not reached all systems yet, oldest first. Screens apply them on top of what
 * the server returns. `includesUndone`: also returns rejected changes that are still being reversed.
 */
export const pendingJobs = <D extends object>(
  { name }: Pick<JobType<D>, 'name' | 'key'>,
  state: RootState = appStore.getState(),
  includesUndone = false,
): readonly Job<D>[] =>
  select(state.outbox.jobs, name, state.user?.id, includesUndone) as readonly Job<D>[];

export const usePendingJobs = <D extends object>(type: Pick<JobType<D>, 'name' | 'key'>) =>
  useAppSelector((state) => pendingJobs<D>(type, state));

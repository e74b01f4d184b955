import { equalVal } from '../helpers/values';
import type { Affected } from '../server/change';
import { currentUser } from '../session';
import type { Job, JobType } from './job';

// biome-ignore lint/suspicious/noExplicitAny: each job type has its own data
type AnyType = JobType<any>;
const types = new Map<string, AnyType>();

export function installJobTypes(list: readonly AnyType[]) {
  for (const type of list) types.set(type.name, type);
}
export const isInstalled = (name: string) => types.has(name);
/** Jobs of unknown types aren't restored. */
export const typeOf = ({ type }: Pick<Job, 'type'>) => types.get(type) as AnyType;

export const titleOf = (job: Job) => typeOf(job).title(job.data);

/** What a job changes. Users don't wait for each other. */
export const keysOf = (job: Job): string[] =>
  [typeOf(job).key(job.data)].flat().map((key) => `${job.userId} ${key}`);

/** Whether the user who made the change is signed in. Others must not see it. */
export const isOwn = ({ userId }: Job) => equalVal(currentUser()?.id, userId);
export const isAllowed = (job: Job) => !!typeOf(job).needsNoSession || isOwn(job);

/** The loaded data that a job affects; none if they belong to another user */
export const affectedBy = (job: Job): readonly Affected[] =>
  (isOwn(job) && typeOf(job).affects?.(job.data)) || [];

import { now } from '../engine/clock';
import { violate } from '../engine/trace';
import { MAX_TRAFFIC, rare } from '../rules';

// What the app sends to others and shows to the user. It must stay rare, however long something fails.

/** When this has happened since the user last did something, latest first */
const times = new Map<string, number[]>();
/** Call this whenever the user does something, because they may do it often. */
export const forgetTraffic = () => times.clear();

/** From then on, nothing replies: without a pause of the app, the simulated time would stand still. */
const MAX_AT_ONCE = 1000;

/** Counts what the app does. Returns false if it may not have any effect any more. */
export function count(kind: keyof typeof MAX_TRAFFIC, what: string): boolean {
  const name = `${kind} ${what}`;
  const all = times.get(name) ?? [];
  all.unshift(now());
  times.set(name, all);
  for (const [ms, limit] of Object.entries(MAX_TRAFFIC[kind]))
    if (now() - (all[limit] ?? Number.NEGATIVE_INFINITY) < Number(ms))
      violate(rare, `${name}: more than ${limit} times in ${Number(ms) / 1000} s`);
  return all[MAX_AT_ONCE] !== now();
}

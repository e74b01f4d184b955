import type { DeviceRecord, Numeric } from '../app/records';

// Gateways and devices with a clock number what they keep, and give a number anew once its entry was deleted or has
// run. What somebody has opened must not take the place of what another phone has put there since.

/** What this phone has told them to keep, until they say that they do. */
const unheard = new Set<string>();
const keyOf = ({ root_id }: DeviceRecord, id: Numeric, content: string) =>
  [root_id, id, content].join(' ');

/**
 * Sends what shall stand under a number, or under a new one. It may do so though the answer is lost: before something
 * new is sent again, `isThere` looks for it, so that it does not come twice.
 */
export async function putThere(
  keeper: DeviceRecord,
  id: Numeric | undefined,
  content: string,
  { send, isThere }: { send: () => Promise<unknown>; isThere: () => Promise<boolean> },
) {
  const key = keyOf(keeper, id ?? 'new', content);
  const isDone = id === undefined && unheard.has(key) && (await isThere());
  unheard.add(key);
  if (!isDone) await send();
  unheard.delete(key);
}

/** Is it what somebody has opened, or what this phone has made of that? */
export const isStillOurs = (keeper: DeviceRecord, id: Numeric, opened: string, now: string) =>
  now === opened || unheard.has(keyOf(keeper, id, now));

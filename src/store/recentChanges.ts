import { parseJson } from '../app/helpers/json';
import { isOlderThan } from '../app/time/time';
import { syncStore } from '../platform/syncStore';

/** ms; the shop's lists may show a change this late */
export const LIST_DELAY = 30_000;

interface Entry<T> {
  change: T;
  /** ms since 1970 */
  madeAt: number;
}

/**
 * The user's latest changes, which the shop's lists may not contain yet. They are stored, because an ordered product
 * must not return to the cart after a restart either.
 */
export function recentChanges<T>(key: string) {
  const entries = () =>
    (parseJson<Entry<T>[]>(syncStore.get(key)) ?? []).filter(
      ({ madeAt }) => !isOlderThan(madeAt, LIST_DELAY),
    );
  return {
    /** Oldest first */
    all: (): T[] => entries().map(({ change }) => change),
    add(change: T) {
      syncStore.set(key, JSON.stringify([...entries(), { change, madeAt: Date.now() }]));
    },
    clear: () => syncStore.delete(key),
  };
}

import { useQuery } from '@tanstack/react-query';
import { useWithPending } from '../app/outbox/waiting';
import type { Query } from '../app/server/change';
import { translate } from '../app/texts/translate';
import type { Fetched } from '../components/fetched/fetched';

interface Shares<T> {
  of: Fetched<T[]>;
  /** Tells that the server doesn't have the latest change of a share yet. */
  noteOf: (entry: T) => string | undefined;
}

/**
 * A list of shares, with the user's waiting changes. Shares stay in the list until the server has ended them. New ones
 * are also shown if the list can't be loaded, so that the user can cancel them.
 */
export function useShares<T extends object>(
  query: Query<T[]>,
  isSame: (one: T, other: T) => boolean,
): Shares<T> {
  const loaded = useQuery(query as never) as Fetched<T[]>;
  const known = loaded.data ?? [];
  const next = useWithPending(query, loaded.error ? known : loaded.data) ?? [];
  const shown = known.map((entry) => next.find((one) => isSame(one, entry)) ?? entry);
  const added = next.filter((entry) => !known.some((one) => isSame(one, entry)));
  return {
    of: { ...loaded, data: loaded.data || added.length > 0 ? [...shown, ...added] : undefined },
    noteOf(entry) {
      if (!next.includes(entry)) return translate('share.stillOpenTo');
      return known.includes(entry) ? undefined : translate('share.waiting');
    },
  };
}

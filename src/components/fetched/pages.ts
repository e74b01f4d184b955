import type { InfiniteData, QueryFunctionContext, QueryKey } from '@tanstack/react-query';
import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { Fetched } from './fetched';

/** ms; don't reload a list at each return to its screen */
const FRESH = 5 * 60_000;

/** Cached pages that were the same when they were last requested, and the pages after them */
const unchanged = new WeakSet<readonly unknown[]>();
/** Entries to request again, even if the pages before them are unchanged */
const outdated = new WeakSet<object>();

/**
 * Options of `useInfiniteQuery` for lists that the server returns in pages, counted from 1. The list ends with an empty
 * page: a shorter one may only lack invalid entries, which the app drops. A reload ends at the first unchanged page.
 */
export const pagesOf = <T extends object>(load: (page: number) => Promise<T[]>) => ({
  async queryFn({ client, queryKey, pageParam }: QueryFunctionContext<QueryKey, number>) {
    const { pages = [] } = client.getQueryData<InfiniteData<T[]>>(queryKey) ?? {};
    const [before, known] = [pages[pageParam - 2], pages[pageParam - 1]];
    if (!known) return load(pageParam);
    const isOutdated = known.some((entry) => outdated.has(entry));
    if (before && unchanged.has(before) && !isOutdated) {
      unchanged.add(known);
      return known;
    }
    const page = await load(pageParam);
    for (const entry of known) outdated.delete(entry);
    const isSame = JSON.stringify(page) === JSON.stringify(known);
    if (isSame) unchanged.add(known);
    else unchanged.delete(known);
    return isSame ? known : page;
  },
  // Pages and entries are recognised by their identity, which structural sharing would change.
  structuralSharing: false,
  initialPageParam: 1,
  getNextPageParam: (last: readonly unknown[], all: readonly unknown[]) =>
    last.length === 0 ? undefined : all.length + 1,
  staleTime: FRESH,
  refetchOnMount: 'always' as const,
});

/** Makes the next reload request the pages that contain these entries. */
export function markOutdated(entries: readonly unknown[]) {
  for (const entry of entries) if (entry instanceof Object) outdated.add(entry);
}

/** Reloads all pages of a list, for users who pull it down. */
export function reloadAll({ data, refetch }: PagedList<object>) {
  markOutdated(data ?? []);
  return refetch();
}

interface LoadedPages {
  data: readonly object[] | { pages: readonly object[][] } | null | undefined;
  error: unknown;
  hasNextPage?: boolean;
  fetchNextPage?: (options: { cancelRefetch: boolean }) => Promise<LoadedPages>;
}

/** A list that may have further pages, as returned by `useInfiniteQuery`. */
export interface PagedList<T extends object>
  extends Fetched<readonly T[]>,
    Omit<LoadedPages, 'data'> {
  isFetchingNextPage?: boolean;
}

const keyOf = (entry: object) => ('id' in entry ? String(entry.id) : JSON.stringify(entry));

/** Appends a page to a list and skips entries that it already contains. */
export function withPage<T extends object>(list: readonly T[], page: readonly T[]): T[] {
  const known = new Set(list.map(keyOf));
  return [...list, ...page.filter((entry) => !known.has(keyOf(entry)))];
}

/** `select` of `useInfiniteQuery`: the entries of all pages. Pages overlap if entries were added in between. */
export const joinPages = <T extends object>({ pages }: { pages: readonly T[][] }): T[] =>
  pages.reduce<T[]>((list, page) => withPage(list, page), []);

/** The last entry of a list, or of its pages if they aren't joined */
function endOf({ data }: LoadedPages) {
  const last = (data && 'pages' in data ? joinPages(data) : data)?.at(-1);
  return last && keyOf(last);
}

/**
 * Loads the next page, and further ones until the list continues: if others have added entries since, a page may only
 * repeat known ones. Resolves to the new state of the list.
 */
export async function loadNextPage(list: LoadedPages): Promise<LoadedPages> {
  let latest = list;
  while (list.fetchNextPage && latest.hasNextPage && endOf(latest) === endOf(list)) {
    // If the list is being loaded, this only waits for it.
    latest = await list.fetchNextPage({ cancelRefetch: false });
    if (latest.error) break;
  }
  return latest;
}

/**
 * Copies the pages of a query into a slice whenever they change. Set `isStored` if the slice already contains the
 * cached pages when the component mounts, so that they aren't copied again.
 */
export function useStoredPages<T>(
  pages: readonly T[][] | undefined,
  store: (entries: T[], isReload: boolean) => void,
  isStored = false,
) {
  const stored = useRef<readonly T[][]>((isStored && pages) || []);
  const save = useEffectEvent(store);
  // Update the slice before the next paint, because it may still contain another list.
  useLayoutEffect(() => {
    const before = stored.current;
    if (!pages || pages === before) return;
    stored.current = pages;
    const isMore = before.length > 0 && before.every((page, index) => page === pages[index]);
    save(pages.slice(isMore ? before.length : 0).flat(), !isMore);
  }, [pages]);
}

import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { Fetched } from './fetched';

/** ms; a reload requests all loaded pages, so don't reload a list at each return to its screen */
const FRESH = 5 * 60_000;

/**
 * Options of `useInfiniteQuery` for lists that the server returns in pages, counted from 1. The list ends with an empty
 * page: a shorter one may only lack invalid entries, which the app drops.
 */
export const pagesOf = <T extends object>(load: (page: number) => Promise<T[]>) => ({
  queryFn: ({ pageParam }: { pageParam: number }) => load(pageParam),
  initialPageParam: 1,
  getNextPageParam: (last: readonly unknown[], all: readonly unknown[]) =>
    last.length === 0 ? undefined : all.length + 1,
  staleTime: FRESH,
  refetchOnMount: 'always' as const,
});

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

import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { Id } from '../../app/records';
import type { Fetched } from './fetched';

/** ms; a reload requests all loaded pages, one after the other, so don't reload at each return to the screen */
const FRESH = 5 * 60_000;

/**
 * Options of `useInfiniteQuery` for lists that the server returns in pages, counted from 1. The list ends with an empty
 * page: a shorter one may only lack invalid entries, which the app drops.
 */
export const pagesOf = () => ({
  initialPageParam: 1,
  getNextPageParam: (last: readonly unknown[], all: readonly unknown[]) =>
    last.length === 0 ? undefined : all.length + 1,
  staleTime: FRESH,
  refetchOnMount: 'always' as const,
});

/** `select` of `useInfiniteQuery`: the entries of all pages. */
export const joinPages = <T>({ pages }: { pages: readonly T[][] }): T[] => pages.flat();

/** A list that may have further pages, as returned by `useInfiniteQuery`. */
export interface PagedList<T> extends Fetched<readonly T[]> {
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  fetchNextPage?: () => Promise<unknown>;
}

/** Loads the next page, unless the list is complete or already loading. */
export function loadNextPage(list: Omit<PagedList<unknown>, 'data'>) {
  if (list.hasNextPage && !list.isFetching) void list.fetchNextPage?.();
}

/** Appends a page to a list and skips entries that it already contains. */
export function withPage<T extends { id: Id }>(list: readonly T[], page: readonly T[]): T[] {
  const known = new Set(list.map(({ id }) => String(id)));
  return [...list, ...page.filter(({ id }) => !known.has(String(id)))];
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

/**
 * Options of `useInfiniteQuery` for lists that the server returns in pages, counted from 1. A page with fewer than
 * `size` entries is the last one.
 */
export const pagesOf = (size = 1) => ({
  initialPageParam: 1,
  getNextPageParam: (last: readonly unknown[], all: readonly unknown[]) =>
    last.length < size ? undefined : all.length + 1,
});

const PAGE_SIZE = 4;
/**
 * Returns the four cameras of a page; the first page is 0. The last page is filled up with undefined. A page after the
 * last one is an empty array.
 */
export function get4ElementTypeObjectWithIndex<T>(cameras: readonly T[], page: number) {
  const from = page * PAGE_SIZE;
  if (from >= cameras.length) return [];
  return Array.from({ length: PAGE_SIZE }, (_, index) => cameras[from + index]);
}

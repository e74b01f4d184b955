const PLACES = 4;
/** The cameras of one page, from 0. A page beyond the list is empty, a place beyond it undefined. */
export function get4ElementTypeObjectWithIndex<T>(cameras: readonly T[], page: number) {
  const from = page * PLACES;
  if (from >= cameras.length) return [];
  return Array.from({ length: PLACES }, (_, place) => cameras[from + place]);
}

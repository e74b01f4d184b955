import { startTransition, useEffect, useState } from 'react';

/**
 * How many parts of a page may be drawn: at first one, and another one each time the last stands. What nobody can see
 * yet comes so in small pieces, between which the app hears the next tap.
 */
export function useParts(count: number): number {
  const [parts, setParts] = useState(1);
  useEffect(() => {
    if (parts < count) startTransition(() => setParts(parts + 1));
  }, [parts, count]);
  return parts;
}

/** False while something is drawn for the first time, true once it stands. */
export const useStanding = (): boolean => useParts(2) === 2;

/**
 * The first entries, or none yet where they come while the page is there; more of them follow with each frame, so that the app hears taps in between, and all the rest after
 * `enough`. They come in plain updates, which are never broken off.
 */
export function useGrowing<Item>(
  entries: readonly Item[],
  first: number,
  more = first,
  enough = Number.POSITIVE_INFINITY,
) {
  const [drawn, setDrawn] = useState(
    entries.length || first === Number.POSITIVE_INFINITY ? first : 0,
  );
  const isWhole = drawn >= Math.min(entries.length, enough);
  useEffect(() => {
    if (isWhole) return;
    const frame = requestAnimationFrame(() => setDrawn(drawn + more));
    return () => cancelAnimationFrame(frame);
  }, [isWhole, drawn, more]);
  return isWhole ? entries : entries.slice(0, drawn);
}

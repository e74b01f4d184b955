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

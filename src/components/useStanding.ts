import { startTransition, useEffect, useState } from 'react';

/**
 * False while something is drawn for the first time, true once it stands. What nobody can see yet is drawn then, in
 * small pieces between which the app hears the next tap. `isNext` tells that what comes before it stands already.
 */
export function useStanding(isNext = true): boolean {
  const [isStanding, setStanding] = useState(false);
  useEffect(() => {
    if (isNext) startTransition(() => setStanding(true));
  }, [isNext]);
  return isStanding;
}

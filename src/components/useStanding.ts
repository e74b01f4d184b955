import { startTransition, useEffect, useState } from 'react';

/**
 * False while something is drawn for the first time, true once it stands. What nobody can see yet is drawn then, in
 * small pieces between which the app hears the next tap.
 */
export function useStanding(): boolean {
  const [isStanding, setStanding] = useState(false);
  useEffect(() => startTransition(() => setStanding(true)), []);
  return isStanding;
}

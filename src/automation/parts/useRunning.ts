import { useEffect, useRef, useState } from 'react';
import type { CollectionRecord } from '../records';
import { pressCollection } from '../run';

/** ms for which a scene at least shows that it was heard, and then that it was told to run */
const HEARD = 600;
const TOLD = 2000;

export type Running = 'rests' | 'runs' | 'told';

/** Runs a scene, and what its card shows meanwhile. */
export function useRunning(collection: CollectionRecord): [state: Running, run: () => void] {
  const [state, setState] = useState<Running>('rests');
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(rest.current), []);
  const run = async () => {
    if (state === 'runs') return;
    clearTimeout(rest.current);
    setState('runs');
    const heard = new Promise((later) => setTimeout(later, HEARD));
    const [isTold] = await Promise.all([pressCollection(collection), heard]);
    setState(isTold ? 'told' : 'rests');
    if (isTold) rest.current = setTimeout(() => setState('rests'), TOLD);
  };
  return [state, () => void run()];
}

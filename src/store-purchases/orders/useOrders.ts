import { useEffect, useState } from 'react';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import type { ListPhase } from '../../store/usePagedList';
import { getDataOrder } from './orders';

/**
 * The user's orders. They are loaded whenever somebody has opened the screen, which gives it new `params`;
 * not when it has come with what it shows.
 */
export function useOrders(params: object | undefined, isLoaded = false) {
  const orders = useAppSelector((state) => state.store.listOrder);
  const [phase, setPhase] = useState<ListPhase>(isLoaded ? 'idle' : 'first');
  const load = async () => {
    setPhase('first');
    setPhase((await getDataOrder(currentUser())) ? 'idle' : 'failed');
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (!isLoaded) void load();
  }, [params]);
  return { orders, phase, load };
}

import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useMemo } from 'react';
import { usePendingJobs } from '../../app/outbox/slice';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import type { Fetched } from '../../components/fetched/fetched';
import { asStoreOrder, type PlacedOrder, placeOrder, waitingOrders } from '../../store/placeOrder';
import type { StoreOrder } from '../../store/records';
import { getDataOrder } from './orders';

const ordersQuery = {
  queryKey: ['orders'],
  queryFn: async () => {
    await getDataOrder(currentUser());
    return true;
  },
};

interface Orders extends Fetched<readonly StoreOrder[]> {
  /** false if `data` only contains the orders that the shops have not confirmed yet */
  isComplete: boolean;
}

/** The user's orders, including those that the shops have not confirmed yet. */
export function useOrders(): Orders {
  const query = useQuery(ordersQuery);
  const placed = useAppSelector((state) => state.store.listOrder);
  const jobs = usePendingJobs<PlacedOrder>(placeOrder);
  const data = useMemo(() => {
    const waiting = waitingOrders(jobs).map(asStoreOrder);
    return placed || waiting.length > 0 ? [...waiting, ...(placed ?? [])] : null;
  }, [jobs, placed]);
  // Reload the server's orders after a shop has confirmed one, which then appears there.
  const refetch = useEffectEvent(() => void query.refetch({ cancelRefetch: false }));
  const waitingCount = jobs.length;
  // biome-ignore lint/correctness/useExhaustiveDependencies: reload when an order was confirmed
  useEffect(() => refetch(), [waitingCount]);
  return { ...query, data, isComplete: !!placed };
}

import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useRef } from 'react';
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
  const waiting = useMemo(() => waitingOrders(jobs).map(asStoreOrder), [jobs]);
  const data = useMemo(
    () => (placed || waiting.length > 0 ? [...waiting, ...(placed ?? [])] : null),
    [waiting, placed],
  );
  // Once a shop has confirmed an order, only the server's list contains it, so reload that list.
  const { refetch } = query;
  const waitingCount = waiting.length;
  const lastCount = useRef(waitingCount);
  useEffect(() => {
    if (waitingCount < lastCount.current) void refetch();
    lastCount.current = waitingCount;
  }, [waitingCount, refetch]);
  return { ...query, data, isComplete: !!placed };
}

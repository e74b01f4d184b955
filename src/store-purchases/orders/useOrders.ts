import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useRef } from 'react';
import { usePendingJobs } from '../../app/outbox/slice';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import type { Fetched } from '../../components/fetched/fetched';
import { isSameOrder, orderJob, waitingOrders } from '../../store/pendingOrders';
import { asStoreOrder, withdrawOrder } from '../../store/placeOrder';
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

/** The user's orders, including unconfirmed ones, but without those that the user is cancelling. */
export function useOrders(): Orders {
  const query = useQuery(ordersQuery);
  const listed = useAppSelector((state) => state.store.listOrder);
  const placing = usePendingJobs(orderJob);
  const withdrawing = usePendingJobs(withdrawOrder);
  const data = useMemo(() => {
    // The server's list may already contain an order whose confirmation has not reached the app.
    const waiting = waitingOrders(placing).filter(
      (job) => !listed?.some((order) => isSameOrder(job.data, order)),
    );
    const known = listed?.filter(
      (order) => !withdrawing.some((job) => isSameOrder(job.data, order)),
    );
    return known || waiting.length > 0 ? [...waiting.map(asStoreOrder), ...(known ?? [])] : null;
  }, [placing, withdrawing, listed]);
  // The server's list changes when an order is confirmed or cancelled.
  const { refetch } = query;
  const pendingCount = waitingOrders(placing).length + withdrawing.length;
  const lastCount = useRef(pendingCount);
  useEffect(() => {
    if (pendingCount < lastCount.current) void refetch();
    lastCount.current = pendingCount;
  }, [pendingCount, refetch]);
  return { ...query, data, isComplete: !!listed };
}

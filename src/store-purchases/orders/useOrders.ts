import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { usePendingJobs } from '../../app/outbox/slice';
import type { Fetched } from '../../components/fetched/fetched';
import { isSameOrder, orderJob, waitingOrders } from '../../store/pendingOrders';
import { asStoreOrder, withdrawOrder } from '../../store/placeOrder';
import type { StoreOrder } from '../../store/records';
import { ordersQuery } from '../../store/requests';

interface Orders extends Fetched<readonly StoreOrder[]> {
  /** false if `data` only contains the orders that the shops have not confirmed yet */
  isComplete: boolean;
  /** when the server's list was loaded, in ms since 1970 */
  dataUpdatedAt: number;
}

/** The user's orders, including unconfirmed ones, but without those that the user is cancelling. */
export function useOrders(): Orders {
  const query = useQuery(ordersQuery);
  const placing = usePendingJobs(orderJob);
  const withdrawing = usePendingJobs(withdrawOrder);
  const listed = query.data;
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
  return { ...query, data, isComplete: !!listed };
}

import { ordersQuery } from '../store/requests';
import { listOf, testChanges } from '../testChanges';
import { setOrderSovelanStatus } from './orders/orders';

const orders = listOf(
  () => ordersQuery,
  ({ id, status }) => `${id} ${status}`,
);
/** The demo user's order that the shop has not approved yet. */
const WAITING = 7012;

testChanges({ 'order/cancel': [orders, () => setOrderSovelanStatus(WAITING)] });

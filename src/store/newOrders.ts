import { KEY_RECENT_ORDERS } from '../app/constants/storageKeys';
import type { Id, Numeric } from '../app/records';
import { recentChanges } from './recentChanges';
import type { StoreOrder } from './records';

/** An order that the user has placed on this phone. */
export interface NewOrder {
  /** As the app shows it until the shop's list contains it */
  shown: StoreOrder;
  /** ids of earlier orders, to recognise the new one in the list */
  before: readonly string[];
}

/** Placed orders that the shop's list may not contain yet. */
export const recentOrders = recentChanges<NewOrder>(KEY_RECENT_ORDERS);

const contentOf = ({ products }: StoreOrder) =>
  (products ?? [])
    .map(({ product_id, num }: { product_id: Id; num: Numeric }) => `${product_id} ${num}`)
    .sort()
    .join();

/** Whether the shop's list contains the order. */
export const isListed = (orders: readonly StoreOrder[], { shown, before }: NewOrder) =>
  orders.some((one) => !before.includes(String(one.id)) && contentOf(one) === contentOf(shown));

/** Adds the order to the list, unless it contains it. */
export const withNewOrder = (order: NewOrder) => (orders: StoreOrder[]) =>
  isListed(orders, order) ? orders : [order.shown, ...orders];

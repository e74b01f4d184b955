import { KEY_RECENT_ORDERS } from '../app/constants/storageKeys';
import { recentChanges } from './recentChanges';
import type { StoreOrder } from './records';

/** Name of the job that places an order. It exists until the shop has confirmed or refused the order. */
export const PLACE_ORDER = 'placeOrder';

/** An order that the user has placed on this phone. */
export interface NewOrder {
  /** As the app shows it until the shop's list contains it */
  shown: StoreOrder;
  earlier: EarlierOrders;
}

/** What the shop's list contained before an order was placed, to recognise the new one in it. */
export interface EarlierOrders {
  ids: readonly string[];
  /** Content of orders that were placed, but not listed yet */
  unlisted: readonly string[];
}

/** Placed orders that the shop's list may not contain yet. */
export const recentOrders = recentChanges<NewOrder>(KEY_RECENT_ORDERS);

const contentOf = ({ products }: StoreOrder) =>
  (products ?? [])
    .map(({ product_id, num }) => `${product_id} ${num}`)
    .sort()
    .join();

/** Whether the shop's list contains the order, in addition to equal ones that were placed before it. */
export function isListed(orders: readonly StoreOrder[], { shown, earlier }: NewOrder): boolean {
  const content = contentOf(shown);
  const equal = orders.filter(
    (one) => !earlier.ids.includes(String(one.id)) && contentOf(one) === content,
  );
  return equal.length > earlier.unlisted.filter((one) => one === content).length;
}

/** Adds the order to the list, unless it contains it. */
export const withNewOrder = (order: NewOrder) => (orders: StoreOrder[]) =>
  isListed(orders, order) ? orders : [order.shown, ...orders];

/** `orders`: the shop's list */
export const earlierOrders = (orders: readonly StoreOrder[]): EarlierOrders => ({
  ids: orders.map(({ id }) => String(id)),
  unlisted: recentOrders
    .all()
    .filter((order) => !isListed(orders, order))
    .map(({ shown }) => contentOf(shown)),
});

import { pendingJobs } from '../app/outbox/slice';
import type { Id, Numeric } from '../app/records';
import type { Shop, StoreOrder } from './records';

// Orders are jobs of the outbox until the shop has confirmed them and their products have left the server's cart.

/** The order sent to one shop. */
export interface OrderRecord {
  /** JSON of `OrderedVariant[]` */
  products: string;
  user_id: Id;
  /** agency that fulfils the order; empty for the manufacturer */
  agent_id: Id;
  phone: string;
  token: string;
  name: string;
  province_id: Id;
  district_id: Id;
  ward_id: Id;
  address: string;
  note: string;
  /** JSON array of vouchers, or empty */
  discount_code: string;
  num_coin: number;
  /** shared by orders that were placed together */
  group_key: string;
  req_setup: 0 | 1;
  shipping_cost: Numeric;
  /** affiliate id */
  affid?: string;
}

export interface OrderedVariant {
  /** variant code */
  id: string;
  num: number;
  price: Numeric;
  name: string;
  name_code: string;
  img?: string;
}

export interface PlacedOrder {
  order: OrderRecord;
  shop: Shop;
  /** VND */
  total: number;
  /** codes of the ordered variants, which are removed from the cart after the order */
  codes: readonly string[];
  /** the campaign through which the user found the products */
  popup_id: Id | null;
  /**
   * ids of earlier orders, to recognise the new one in the list; null if loading failed, undefined if not loaded yet
   */
  before?: readonly string[] | null;
  /** only while the order is being withdrawn: when the app last sent it, in ms since 1970 */
  sentAt?: number;
  /** the shop has the order */
  isPlaced?: boolean;
}

/** Name and key of the job type that places orders. */
export const orderJob = {
  name: 'placeOrder',
  // Orders at the same shop are sent one at a time. Otherwise, two equal orders could be mistaken for each other.
  key: ({ shop }: PlacedOrder) => `order ${shop.id}`,
};

/** Orders that the shops have not confirmed yet. */
export const waitingOrders = (jobs = pendingJobs(orderJob)) =>
  jobs.filter(({ data }) => !data.isPlaced);

/** Whether the shop has not confirmed the order yet. */
export const isSending = ({ waiting }: StoreOrder) => !!waiting && !waiting.isPlaced;

const contentOf = (variants: readonly { id: Id; num: Numeric }[]) =>
  variants
    .map(({ id, num }) => `${id} ${num}`)
    .sort()
    .join();

export const hasSameProducts = ({ order }: PlacedOrder, { products }: StoreOrder) =>
  contentOf(JSON.parse(order.products)) ===
  contentOf((products ?? []).map(({ product_id, num }) => ({ id: product_id, num })));

/**
 * Whether `listed`, an order in the server's list, is the one that was placed. False if the earlier orders are unknown.
 */
export const isSameOrder = (placed: PlacedOrder, listed: StoreOrder): boolean =>
  !!placed.before && !placed.before.includes(String(listed.id)) && hasSameProducts(placed, listed);

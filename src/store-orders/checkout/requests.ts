import type { Id } from '../../app/records';
import { isNewIn, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable, TOKEN_EVERY_AGENT } from '../../app/server/urls';
import type { CartLine, Shop, StoreAddressInfo, StoreOrder } from '../../store/records';
import type { OrderRecord } from './order';

const loadOrders = async (userId: Id): Promise<StoreOrder[]> =>
  (await RequestClient.get<StoreOrder[] | null>(ApiUrlTable.urlGetListOrder(userId))).data ?? [];

/** The orders of before; null when nobody tells. A new one is known by not being among them. */
export const ordersBefore = (userId: Id) => loadOrders(userId).catch(() => null);

const codesOf = (codes: readonly unknown[]) => codes.map(String).sort().join();

/** Orders something of one shop. A lost answer must not lead to a second order. */
export function createOrder(order: OrderRecord, before: readonly StoreOrder[] | null) {
  const ordered = codesOf(JSON.parse(order.products).map(({ id }: { id: Id }) => id));
  return once({
    name: ['order', order.agent_id, order.products],
    send: () => RequestClient.post(ApiUrlTable.urlCreateOrder(), { ...order }),
    look: isNewIn(
      before,
      () => loadOrders(order.user_id),
      ({ products }) => codesOf((products ?? []).map(({ product_id }) => product_id)) === ordered,
    ),
  });
}

export interface SetupEstimate {
  /** who comes; nobody does everywhere */
  agency?: Shop | null;
  /** VND */
  price_range?: { min: number | string; max: number | string } | null;
}

/** Asks who would install some goods at an address, and for how much. */
export const getEstimateSetupDeviceCost = (
  user_id: Id,
  { district_id, ward_id }: StoreAddressInfo,
  lines: readonly CartLine[],
) =>
  RequestClient.post<SetupEstimate | null>(ApiUrlTable.urlGetEstimateSetup(), {
    ...{ user_id, district_id, ward_id: ward_id ?? '', token: TOKEN_EVERY_AGENT },
    products: JSON.stringify(
      lines.map(({ codeSelect: { code: id, name_code }, num }) => ({ id, num, name_code })),
    ),
  });

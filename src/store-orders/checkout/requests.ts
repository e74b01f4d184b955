import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable, TOKEN_EVERY_AGENT } from '../../app/server/urls';
import type { CartLine, Shop, StoreAddressInfo } from '../../store/records';
import type { OrderRecord } from './order';

/** Orders something. It is sent once only: an answer that is lost on the way must not lead to a second order. */
export const createOrder = (order: OrderRecord) =>
  RequestClient.post(ApiUrlTable.urlCreateOrder(), { ...order }, false);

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

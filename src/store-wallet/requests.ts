import type { Id, Numeric } from '../app/records';
import { once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { translate } from '../app/texts/translate';

export interface CoinTransaction {
  /** a `COIN_*` */
  type: string;
  amount: Numeric;
  description: string;
  balance_after: Numeric;
  created_at: string;
}
export const COIN_TRANSFER = 'transfer';
export const COIN_RECOVER = 'recover';
export const COIN_GENERATE = 'generate';
export const COIN_PROMOTION = 'promotion';

export async function getCoinHistory(user_id: Id, page: number) {
  const { data } = await RequestClient.post<{ transactions?: CoinTransaction[] } | null>(
    ApiUrlTable.urlGetCoinHistory(),
    { user_id, page },
  );
  // Without a list it is no answer: an empty one would be the end of them.
  if (!Array.isArray(data?.transactions)) throw translate('error_load_data');
  return { data: data.transactions };
}

/** Coins won with the lucky wheel. */
export interface SpinHistoryEntry {
  prize_value: Numeric;
  created_at: string;
}
export const getSpinHistory = (userId: Id, page: number) =>
  RequestClient.get<SpinHistoryEntry[] | null>(ApiUrlTable.urlGetSpinHistory(userId, page));

/** how often the user may still turn the wheel */
export const getNumSpin = (userId: Id) =>
  RequestClient.get<Numeric>(ApiUrlTable.urlGetNumSpin(userId));

/**
 * Spends a spin. The server says at which angle, in degrees, the wheel comes to rest. When that was lost, the
 * spin is gone all the same if there is one less than the `left` of before.
 */
export const getSpin = (user_id: Id, left: number | undefined) =>
  once({
    name: ['spin'],
    send: () =>
      RequestClient.post<{ randomSpin?: Numeric } | null>(ApiUrlTable.getSpin(), { user_id }),
    look: async () => {
      if (left === undefined) throw translate('noAnswerLookFirst');
      return Number((await getNumSpin(user_id)).data) < left;
    },
  });

import { DISCOUNT_PRODUCT } from '../../app/constants/store';
import { flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { amountOf } from '../../store/prices';
import type { EstimateProduct, OrderEstimate, StoreVoucher } from '../../store/records';
import { getEstimateOrder } from '../../store/requests';
import {
  addToListVoucherTemp,
  setListVoucherSelected,
  setListVoucherSelectedTemp,
} from '../../store/slices/vouchers';

const { dispatch, getState } = appStore;

export const isChosen = (chosen: readonly StoreVoucher[], { id }: StoreVoucher) =>
  chosen.some((voucher) => equalVal(voucher.id, id));

/** A voucher for certain goods asks for a least sum of the maker's goods. */
export function isWorthEnough({ discount_type, product_codes, minimum_order }: StoreVoucher) {
  const { totalProducts } = getState().store;
  if (discount_type !== DISCOUNT_PRODUCT || !product_codes) return true;
  return totalProducts > 0 && totalProducts >= amountOf(minimum_order);
}

/** Chooses a voucher, or puts it back. False when it cannot be chosen, which the person has been told. */
export function checkSelectVoucher(voucher: StoreVoucher): boolean {
  if (!isChosen(getState().store.listVoucherSelectTemp, voucher) && !isWorthEnough(voucher)) {
    flashMessageShowWarning(translate('vouchers.tooLittle'));
    return false;
  }
  dispatch(addToListVoucherTemp(voucher));
  return true;
}

/** Asks the server what an order would cost. It puts back those of the `asked` vouchers that it does not take. */
export async function handleEstimate(products: readonly EstimateProduct[], asked: StoreVoucher[]) {
  const { coin, userInfo } = getState().store;
  const { data } = await getEstimateOrder(
    currentUser()?.id ?? '',
    products,
    amountOf(coin.coin_balance),
    asked,
    userInfo?.province_id || '0',
    userInfo?.district_id || '0',
    userInfo?.ward_id || '0',
  );
  if (data && asked.length) keepApplicable(data, asked);
  return data;
}

function keepApplicable(data: OrderEstimate, asked: StoreVoucher[]) {
  const applicable = data.vouchers?.voucher_order_apply ?? [];
  const kept = asked.filter(({ id }) => applicable.some((one) => equalVal(one.id, id)));
  const { listVoucherSelectTemp, listVoucherSelect } = getState().store;
  // The answer is about another choice than that of now.
  const isCurrent = [listVoucherSelectTemp, listVoucherSelect].includes(asked);
  if (kept.length === asked.length || !isCurrent) return;
  if (listVoucherSelectTemp === asked) dispatch(setListVoucherSelectedTemp(kept));
  if (listVoucherSelect === asked) dispatch(setListVoucherSelected(kept));
  flashMessageShowWarning(translate('vouchers.refused'));
}

import { Keyboard } from 'react-native';
import { DialogCustom } from '../../app/alert';
import { KEY_ORDER_STATUS } from '../../app/constants/routes';
import {
  STORE_CART_ORDER_SUCCESS,
  STORE_CART_ORDER_SUCCESS_FROM_MODAL_MKT,
} from '../../app/constants/store';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { equalVal, getTimestamp } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { deleteProductInCart, renewPrices } from '../../store/cart';
import { amountOf } from '../../store/prices';
import type { StoreAddressInfo } from '../../store/records';
import { getListVoucher, getSovoCoin } from '../../store/requests';
import { refreshCartAfterSaveSuccess } from '../../store/slices/cart';
import {
  clearListNote,
  removeNoteInList,
  setAgencyShopSelect,
  setIdAgencyFromDeeplink,
  setInfoAgencyFromDeeplink,
  setIsOrdering,
} from '../../store/slices/orders';
import {
  resetListVoucherSelected,
  setCoin,
  setListVoucherSelectedTemp,
  setSumCheckVoucher,
  setVoucher,
} from '../../store/slices/vouchers';
import { checkAffiliateID, forgetAffiliate } from './affiliate';
import { orderOf } from './order';
import { createOrder, ordersBefore } from './requests';
import { chosenGroups, getSumTotalProductSovelan } from './totals';

const { dispatch, getState } = appStore;

/** ms between banners, so that each can be read */
const BANNER = 1200;
/** ms for which the success is seen */
const SEEN = 500;

/** Orders what is chosen in the cart. */
export async function handleAddToCart() {
  Keyboard.dismiss();
  const { userInfo, isOrdering } = getState().store;
  const user = currentUser();
  if (!userInfo || !user) return flashMessageShowWarning(translate('checkout.noAddress'));
  if (!chosenGroups(getState().store).length)
    return flashMessageShowWarning(translate('checkout.nothing'));
  if (isOrdering) return;
  dispatch(setIsOrdering(true));
  try {
    // The buyer must have seen what he is going to pay.
    const isNew = (await renewPrices()).some(({ isSelect }) => isSelect);
    if (isNew) return flashMessageShowWarning(translate('checkout.newPrices'));
    await placeOrders(user.id, userInfo);
  } catch (error) {
    flashMessageShowError(error);
  } finally {
    dispatch(setIsOrdering(false));
  }
}

/** One order a shop, all at the same time. What a shop has taken leaves the cart; the rest stays to be tried again. */
async function placeOrders(user_id: Id, to: StoreAddressInfo) {
  const affid = await checkAffiliateID();
  const { store } = getState();
  const buyer = { user_id, to, affid, group_key: `${getTimestamp()}${user_id}` };
  const orders = chosenGroups(store).map((group) => ({
    group,
    record: orderOf(group, store, buyer),
  }));
  const ordered: string[] = [];
  let spent = 0;
  const refusals: [shop: string | undefined, reason: unknown][] = [];
  /** whether an order may have arrived of which nobody knows */
  let isOpen = false;
  const before = await ordersBefore(user_id);
  await Promise.all(
    orders.map(async ({ group: { agency, carts }, record }) => {
      const outcome = await createOrder(record, before);
      if (outcome.is === 'unknown') isOpen = true;
      if (outcome.is === 'refused') refusals.push([agency.name, outcome.reason]);
      if (outcome.is !== 'done') return;
      ordered.push(...carts.map(({ codeSelect }) => codeSelect.code));
      spent += record.num_coin;
      dispatch(removeNoteInList({ id: agency.id }));
    }),
  );
  // Also when the buyer has signed out: he must not find it in his cart the next time.
  removeFromServer(user_id, ordered);
  // Somebody else's cart is none of this.
  if (!equalVal(currentUser()?.id, user_id)) return;

  dispatch(refreshCartAfterSaveSuccess(ordered));
  dispatch(setVoucher(null));
  dispatch(resetListVoucherSelected());
  dispatch(setListVoucherSelectedTemp([]));
  dispatch(setSumCheckVoucher(getSumTotalProductSovelan(getState().store.cart ?? [])));
  // The next order must not count on them, however long the new balance takes.
  const { coin } = getState().store;
  dispatch(setCoin({ ...coin, coin_balance: Math.max(0, amountOf(coin.coin_balance) - spent) }));
  void getSovoCoin(user_id);
  getListVoucher(user_id).catch(() => {});
  if (!refusals.length && !isOpen) return allOrdered();
  for (const [at, [shop, error]] of refusals.entries())
    setTimeout(() => flashMessageShowError(error, undefined, shop), at * BANNER);
  if (isOpen) warnOfLostAnswer();
}

/** The order may have arrived all the same: who just orders again could buy everything twice. */
function warnOfLostAnswer() {
  DialogCustom.dialogFunctionOk(
    translate('checkout.noAnswer'),
    translate('checkout.lookFirst'),
    () => RootNavigator.navigate(KEY_ORDER_STATUS, { isFetch: false }),
    translate('orders.title'),
    translate('close'),
  );
}

function allOrdered() {
  flashMessageShowSuccess(translate('checkout.done'));
  setTimeout(() => RootNavigator.navigate(KEY_ORDER_STATUS, { isFetch: true }), SEEN);
  dispatch(clearListNote());
  dispatch(setAgencyShopSelect(null));
  dispatch(setIdAgencyFromDeeplink(null));
  dispatch(setInfoAgencyFromDeeplink(null));
  void forgetAffiliate();
}

function removeFromServer(userId: Id, codes: readonly string[]) {
  const popup = getState().store.idModalMarketing;
  const why = popup === null ? STORE_CART_ORDER_SUCCESS : STORE_CART_ORDER_SUCCESS_FROM_MODAL_MKT;
  for (const code of codes) void deleteProductInCart(userId, code, why, popup ?? undefined);
}

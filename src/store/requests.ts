import { CATEGORY_SUGGEST, STORE_CART_ORDER_SUCCESS_FROM_MODAL_MKT } from '../app/constants/store';
import { FlagGlobal } from '../app/flags';
import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { done, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable, TOKEN_EVERY_AGENT } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { amountOf } from './prices';
import type {
  CartLine,
  CoinBalance,
  EstimateProduct,
  OrderEstimate,
  ProductReview,
  ReviewSummary,
  Shop,
  StoreAddressInfo,
  StoreHomeData,
  StoreNoticeRecord,
  StoreProduct,
  StoreVoucher,
  WheelPrize,
} from './records';
import {
  setAgencyShopSelect,
  setCartLeftovers,
  setCheckDataStore,
  setCoin,
  setDataCart,
  setDataSpinWheel,
  setIdAgencyFromDeeplink,
  setInfoAgencyFromDeeplink,
  setListDataHomeStore,
  setListVoucher,
  setNotifyNotRead,
  setStoreLinkYoutubeShare,
  setUserAddressInfo,
} from './slices';

const { dispatch, getState } = appStore;

/**
 * Loads the store's front page. What was there before stays when that fails.
 * `setBusy` hears when it begins and when it ends.
 */
export async function getDataHomeStore(setBusy?: (isBusy: boolean) => void) {
  setBusy?.(true);
  try {
    const { data } = await RequestClient.get<StoreHomeData | null>(
      ApiUrlTable.urlGetStoreHome(currentUser()?.id ?? ''),
    );
    if (data) {
      const isSuggested = ({ id }: { id?: Id }) => equalVal(id, CATEGORY_SUGGEST);
      const productSuggests = data.categorys.find(isSuggested)?.products ?? [];
      const categorys = data.categorys.filter((category) => !isSuggested(category));
      dispatch(setListDataHomeStore({ ...data, categorys, productSuggests }));
      dispatch(setCheckDataStore(1));
      dispatch(setStoreLinkYoutubeShare(data.youtube_share ?? null));
    }
    FlagGlobal.checkDataOpenLink.dataHome = true;
  } catch (error) {
    flashMessageShowError(error);
    if (getState().store.isData !== 1) dispatch(setCheckDataStore(2));
  }
  setBusy?.(false);
}

/** The prizes of the lucky wheel, in the order of its segments. */
export const getImageWheelSpin = () =>
  RequestClient.get<WheelPrize[] | null>(ApiUrlTable.urlGetSpinWheel());

/** Loads them before anybody opens the wheel, which asks for them itself when that fails. */
export const loadWheel = () =>
  getImageWheelSpin().then(
    ({ data }) => void (data && dispatch(setDataSpinWheel(data))),
    () => {},
  );

interface CartItem {
  quantity: string | number;
  /** the line as it was added, as JSON */
  data_detail?: string;
}

function lineOf({ data_detail, quantity }: CartItem): CartLine[] {
  try {
    return data_detail ? [{ ...JSON.parse(data_detail), num: amountOf(quantity) }] : [];
  } catch {
    // One damaged line must not hide the others.
    return [];
  }
}

/** Somebody else may have signed in since something was asked. */
const isStillHere = (userId: Id) => equalVal(currentUser()?.id, userId);

export async function getCart(user_id: Id) {
  const codesOf = (lines: readonly CartLine[] | null) =>
    (lines ?? []).map(({ codeSelect }) => codeSelect.code);
  const before = codesOf(getState().store.cart);
  const { data } = await RequestClient.post<CartItem[] | null>(ApiUrlTable.urlGetCart(), {
    user_id,
  });
  if (!isStillHere(user_id)) return;
  // What was ordered must not come back, to be ordered again.
  const { cartLeftovers, cart } = getState().store;
  // The server doesn't know which lines wait for another day.
  const waiting = codesOf(cart?.filter(({ isSelect }) => !isSelect) ?? null);
  const lines = (data ?? [])
    .flatMap(lineOf)
    .filter(({ codeSelect }) => !(codeSelect.code in cartLeftovers))
    .map((line) => (waiting.includes(line.codeSelect.code) ? { ...line, isSelect: false } : line));
  // What the person has put into it meanwhile may not have been there yet.
  const known = [...before, ...codesOf(lines)];
  const added = (cart ?? []).filter(({ codeSelect }) => !known.includes(codeSelect.code));
  dispatch(setDataCart([...lines, ...added]));
  for (const [code, why] of Object.entries(cartLeftovers))
    void deleteProductInCart(user_id, code, why);
  FlagGlobal.checkDataOpenLink.dataCart = true;
}

export async function getSovoCoin(user_id: Id) {
  try {
    const { data } = await RequestClient.post<Record<keyof CoinBalance, unknown> | null>(
      ApiUrlTable.urlGetBalance(),
      { user_id },
    );
    if (data && isStillHere(user_id))
      dispatch(
        setCoin({
          frozen_balance: amountOf(data.frozen_balance),
          coin_balance: amountOf(data.coin_balance),
          total_balance: amountOf(data.total_balance),
        }),
      );
    FlagGlobal.checkDataOpenLink.dataCoin = true;
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** Loads the user's vouchers. */
export async function getListVoucher(userId: Id) {
  const { data } = await RequestClient.get<StoreVoucher[] | null>(
    ApiUrlTable.urlGetListVoucher(userId),
  );
  if (isStillHere(userId)) dispatch(setListVoucher(data ?? []));
}

/** Asks what an order would cost, and which of the vouchers it takes. An unknown place is "0". */
export const getEstimateOrder = (
  user_id: Id,
  products: readonly EstimateProduct[],
  num_coin: number,
  vouchers: readonly StoreVoucher[],
  province_id: Id,
  district_id: Id,
  ward_id: Id,
) =>
  RequestClient.post<OrderEstimate | null>(ApiUrlTable.urlGetEstimateOrder(), {
    ...{ user_id, token: TOKEN_EVERY_AGENT },
    discount_code: vouchers.length ? JSON.stringify(vouchers) : '',
    products: JSON.stringify(products),
    ...{ province_id, district_id, ward_id, num_coin, req_setup: 0 },
  });

/** Loads where the user's orders go; he may not have said it yet. */
export async function loadAddress(userId: Id) {
  const { data } = await RequestClient.get<StoreAddressInfo | null>(
    ApiUrlTable.urlGetStoreAddress(userId),
  );
  if (data && isStillHere(userId)) dispatch(setUserAddressInfo(data));
  FlagGlobal.checkDataOpenLink.dataAddress = true;
}

export async function getCountNotifyStoreNotRead(userId: Id) {
  try {
    const { data } = await RequestClient.get<number>(ApiUrlTable.urlCountNotifyStore(userId));
    dispatch(setNotifyNotRead(amountOf(data)));
  } catch {
    // The mark on the bell stays as it was.
  }
}

export const getListNotifyStore = (userId: Id, page: number) =>
  RequestClient.get<StoreNoticeRecord[] | null>(ApiUrlTable.urlGetListNotifyStore(userId, page));

export const sendMarkAsReadNotifyStore = (id: Id) =>
  RequestClient.post(ApiUrlTable.urlReadNotifyStore(), { id });

interface NewCartItem {
  user_id: Id;
  product_id: Id;
  product_code: string;
  quantity: number;
  /** a `CartLine` as JSON */
  data_detail: string;
  /** the campaign that brought the buyer */
  popup_id?: Id;
}
export async function addToCart(item: NewCartItem) {
  const { user_id, product_code, quantity } = item;
  // The server would add it to what should have gone.
  const why = getState().store.cartLeftovers[product_code];
  if (why) await deleteProductInCart(user_id, product_code, why);
  // Sent once only: when just the answer is lost, a second one would double the quantity.
  await RequestClient.post(ApiUrlTable.urlAddToCart(), { ...item });
  if (!(product_code in getState().store.cartLeftovers)) return;
  // It could not be taken out before, and now it must stay.
  keepLeftover(user_id, product_code);
  await updateProductQuantity(user_id, product_code, quantity);
}

export const updateProductQuantity = (user_id: Id, product_code: string, quantity: number) =>
  RequestClient.post(ApiUrlTable.urlUpdateQuantityCart(), { user_id, product_code, quantity });

/** What the server is being asked to take out of the cart, by variant. */
const removals = new Map<string, Promise<void>>();

/** `from`: a `STORE_CART_*`. Never fails: the server is told with the next cart when it cannot be now. */
export function deleteProductInCart(
  user_id: Id,
  product_code: string,
  from: string,
  popup_id: Id = '0',
): Promise<void> {
  const key = `${user_id} ${product_code}`;
  const running = removals.get(key);
  if (running) return running;
  // Noted first: a cart that is loaded meanwhile, or after the app was closed, still has it.
  keepLeftover(user_id, product_code, from);
  const campaign = from === STORE_CART_ORDER_SUCCESS_FROM_MODAL_MKT && { popup_id };
  const removal = RequestClient.post(ApiUrlTable.urlDeleteProductInCart(), {
    ...{ user_id, product_code, from },
    ...campaign,
  })
    .then(() => keepLeftover(user_id, product_code), flashMessageShowError)
    .finally(() => removals.delete(key));
  removals.set(key, removal);
  return removal;
}

/** Notes that the server still has a variant in the cart, or with no reason that it has not. */
function keepLeftover(userId: Id, code: string, why?: string) {
  const { [code]: known, ...others } = getState().store.cartLeftovers;
  if (known === why || !isStillHere(userId)) return;
  dispatch(setCartLeftovers(why ? { ...others, [code]: why } : others));
}

export const getProduct = (id: Id) =>
  RequestClient.get<StoreProduct | null>(ApiUrlTable.urlGetProductByID(id));

export const searchProduct = (text: string, limit: number, page: number, userId: Id) =>
  RequestClient.get<StoreProduct[] | null>(ApiUrlTable.urlSearchProduct(text, limit, page, userId));

export const getListProductByVoucher = (code: string) =>
  RequestClient.get<StoreProduct[] | null>(ApiUrlTable.urlGetProductByVoucher(code));

export const getListProductOfShop = (id: Id, page: number) =>
  RequestClient.get<StoreProduct[] | null>(ApiUrlTable.urlGetProductOfShop(id, page));

export const getInfoShop = (id: Id) => RequestClient.get<Shop | null>(ApiUrlTable.urlGetShop(id));

export const getFeedbackProduct = (id: Id) =>
  RequestClient.get<ReviewSummary | null>(ApiUrlTable.urlGetReviewSummary(id));

/** `filter`: a number of stars, or 6 for reviews with pictures. */
export const getReviewOfProduct = (id: Id, filter: number, page: number) =>
  RequestClient.get<{ feedbacks?: ProductReview[] } | null>(
    ApiUrlTable.urlGetReviewOfProduct(id, filter, page),
  );

interface OwnReview {
  user_id: Id;
  order_id: Id;
  product_code: Id;
  content: string;
  rate: number;
  /** addresses as JSON */
  images: string;
}
export const addRateProduct = async (review: OwnReview) => {
  const { user_id, order_id, product_code } = review;
  return done(
    await once({
      name: ['review', order_id, product_code],
      send: () => RequestClient.post(ApiUrlTable.urlAddRateProduct(), { ...review }),
      look: async () =>
        !!(await getMyRateProduct(product_code, order_id, user_id)).data?.feedbacks?.length,
    }),
  );
};

/** What the user himself has said of a product that he bought with an order. */
export const getMyRateProduct = (productId: Id, orderId: Id, userId: Id) =>
  RequestClient.get<{ feedbacks?: ProductReview[] } | null>(
    ApiUrlTable.urlGetMyRateProduct(productId, orderId, userId),
  );

/** Tells that somebody has tapped a banner. */
export const userClickBanner = (user_id: Id, banner_id: Id) =>
  RequestClient.post(ApiUrlTable.urlClickBannerStore(), { user_id, banner_id });

interface ViewStatistic {
  user_id: Id;
  data_id: Id;
  /** "1" a product, "2" a post */
  type: '1' | '2';
  time_entry: string;
  /** s */
  time_view: number;
  /** percent that were scrolled through */
  complete: number;
}
export const sendStatistic = (statistic: ViewStatistic) =>
  RequestClient.post(ApiUrlTable.urlStatisticStore(), { ...statistic });

/** Loads what a screen of the store needs when it is the first that opens, by a link for example. */
export async function loadMissing() {
  const user = currentUser();
  if (!user) return;
  const { dataHome, dataCoin, dataAddress, dataCart } = FlagGlobal.checkDataOpenLink;
  // Screens that show one of these ask for it themselves, and tell when that fails.
  await Promise.allSettled([
    dataHome || getDataHomeStore(),
    dataCart || getCart(user.id),
    dataCoin || getSovoCoin(user.id),
    dataAddress || loadAddress(user.id),
  ]);
}

/** The shop that a product's link has named serves the next order. */
export async function handleGetInfoAgency() {
  const { idAgencyFromDeeplink } = getState().store;
  if (idAgencyFromDeeplink === null) return;
  try {
    const { data } = await getInfoShop(idAgencyFromDeeplink);
    if (!data) return;
    const shop = { ...data, address: data.province_name };
    dispatch(setInfoAgencyFromDeeplink(shop));
    dispatch(setAgencyShopSelect(shop));
    // The person may choose another one, which the next product must not undo.
    dispatch(setIdAgencyFromDeeplink(null));
  } catch {
    // The next product tries again.
  }
}

import { STORE_CART_ORDER_SUCCESS_FROM_MODAL_MKT } from '../app/constants/store';
import { FlagGlobal } from '../app/flags';
import { flashMessageShowError } from '../app/flash';
import type { Id } from '../app/records';
import { done, once } from '../app/server/once';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { amountOf, hasPrice } from './prices';
import type { CartLine } from './records';
import { getDataHomeStore, getProduct, getSovoCoin, isStillHere, loadAddress } from './requests';
import { setCartLeftovers, setDataCart } from './slices/cart';

// The cart on this phone, and the one that the server keeps for all phones of the user.

const { dispatch, getState } = appStore;

interface CartItem {
  quantity: string | number;
  /** the line as it was added, as JSON */
  data_detail?: string;
}

const isText = (value: unknown) => typeof value === 'string' && value !== '';

/** A line of the server's cart; none when it does not tell what was to be bought, and of whom. */
function lineOf({ data_detail, quantity }: CartItem): CartLine[] {
  try {
    const line: Partial<CartLine> = JSON.parse(data_detail || '{}') ?? {};
    const { codeSelect, product, agency } = line;
    if (!codeSelect || !isText(codeSelect.code) || !hasPrice(codeSelect)) return [];
    if (!product || !agency) return [];
    return [
      {
        isSelect: line.isSelect ?? true,
        num: amountOf(quantity) || 1,
        codeSelect: { ...codeSelect, name_code: codeSelect.name_code ?? '' },
        product: { ...product, name_products: product.name_products ?? '' },
        agency: { ...agency, id: agency.id ?? '' },
      },
    ];
  } catch {
    // One damaged line must not hide the others.
    return [];
  }
}

const codesOf = (lines: readonly CartLine[] | null) =>
  (lines ?? []).map(({ codeSelect }) => codeSelect.code);

/** Quantities that the server is being told, by variant. */
const quantities = new Map<string, number>();

async function askCart(user_id: Id): Promise<CartLine[]> {
  const { data } = await RequestClient.post<CartItem[] | null>(ApiUrlTable.urlGetCart(), {
    user_id,
  });
  return (data ?? []).flatMap(lineOf);
}

export async function getCart(user_id: Id) {
  const before = codesOf(getState().store.cart);
  const told = new Map(quantities);
  const kept = await askCart(user_id);
  if (!isStillHere(user_id)) return;
  // What was ordered must not come back, to be ordered again.
  const { cartLeftovers, cart } = getState().store;
  const lines = kept
    .filter(({ codeSelect }) => !(codeSelect.code in cartLeftovers))
    .map((line) => {
      const { code } = line.codeSelect;
      const known = cart?.find(({ codeSelect }) => codeSelect.code === code);
      const num = quantities.get(code) ?? told.get(code) ?? line.num;
      // The server knows neither which lines wait for another day, nor what they cost by now.
      return known ? { ...known, num } : { ...line, num };
    });
  // What the person has put into it meanwhile may not have been there yet.
  const others = [...before, ...codesOf(lines)];
  const added = (cart ?? []).filter(({ codeSelect }) => !others.includes(codeSelect.code));
  dispatch(setDataCart([...lines, ...added]));
  for (const [code, why] of Object.entries(cartLeftovers))
    void deleteProductInCart(user_id, code, why);
  FlagGlobal.checkDataOpenLink.dataCart = true;
}

/**
 * Asks what the goods of the cart cost now: the server keeps them as they were when they were added. Gives those
 * whose price has changed; what nobody tells stays as it is.
 */
export async function renewPrices(): Promise<CartLine[]> {
  const ids = new Set((getState().store.cart ?? []).map(({ product }) => String(product.id)));
  const codes = await Promise.all(
    [...ids].map((id) =>
      getProduct(id).then(
        ({ data }) => data?.product_code ?? [],
        () => [],
      ),
    ),
  );
  const known = new Map(codes.flat().map((code) => [code.code, code]));
  const changed: CartLine[] = [];
  const cart = getState().store.cart?.map((line) => {
    const now = known.get(line.codeSelect.code);
    const { price_sale } = line.codeSelect;
    if (!now || amountOf(now.price_sale) === amountOf(price_sale)) return line;
    const renewed = { ...line, codeSelect: now, priceBefore: line.priceBefore ?? price_sale };
    changed.push(renewed);
    return renewed;
  });
  if (cart && changed.length) dispatch(setDataCart(cart));
  return changed;
}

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
  const isIt = ({ codeSelect }: CartLine) => codeSelect.code === product_code;
  done(
    await once({
      name: ['cart', product_code],
      send: () => RequestClient.post(ApiUrlTable.urlAddToCart(), { ...item }),
      look: async () => {
        if (!(await askCart(user_id)).some(isIt)) return false;
        // It may have been there before, and nobody knows whether this has been added.
        const num = getState().store.cart?.find(isIt)?.num ?? quantity;
        await updateProductQuantity(user_id, product_code, num);
        return true;
      },
    }),
  );
  if (!(product_code in getState().store.cartLeftovers)) return;
  // It could not be taken out before, and now it must stay.
  keepLeftover(user_id, product_code);
  await updateProductQuantity(user_id, product_code, quantity);
}

export async function updateProductQuantity(user_id: Id, product_code: string, quantity: number) {
  quantities.set(product_code, quantity);
  try {
    await RequestClient.post(ApiUrlTable.urlUpdateQuantityCart(), {
      ...{ user_id, product_code, quantity },
    });
  } finally {
    if (quantities.get(product_code) === quantity) quantities.delete(product_code);
  }
}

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

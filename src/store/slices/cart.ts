import { put, slice } from '../../app/slice';
import type { CartLine } from '../records';

const initial = {
  /** null until it is known; what the person puts into it meanwhile stands there alone */
  cart: null as CartLine[] | null,
  /** Variants that have left the cart here, but not yet at the server: by code, why (a `STORE_CART_*`). */
  cartLeftovers: {} as Record<string, string>,
  listProductCodeDiscount: [] as string[],
};
type CartState = typeof initial;

/** Changes one line. */
const inCart = (state: CartState, code: string, change: Partial<CartLine>): CartState => ({
  ...state,
  cart:
    state.cart?.map((line) => (line.codeSelect.code === code ? { ...line, ...change } : line)) ??
    null,
});

export const cart = slice(initial, {
  SET_DATA_CART: put('cart'),
  // One line a variant: more of the same raises its quantity.
  ADD_TO_CART: (state, { data }: { data: CartLine }) => {
    const { code } = data.codeSelect;
    const known = state.cart?.find(({ codeSelect }) => codeSelect.code === code);
    return known
      ? inCart(state, code, { ...data, num: known.num + data.num, priceBefore: undefined })
      : { ...state, cart: [...(state.cart ?? []), data] };
  },
  UPDATE_QUANTITY_CART: (state, { code, num }: { code: string; num: number }) =>
    inCart(state, code, { num }),
  UPDATE_SELECT_ITEM: (state, { data }: { data: Record<string, boolean> }) =>
    Object.entries(data).reduce(
      (changed, [code, isSelect]) => inCart(changed, code, { isSelect }),
      state,
    ),
  REMOVE_FROM_CART: (state, { data }: { data: string[] }) => ({
    ...state,
    cart: state.cart?.filter(({ codeSelect }) => !data.includes(codeSelect.code)) ?? null,
  }),
  SET_CART_LEFTOVERS: put('cartLeftovers'),
  SET_LIST_PRODUCT_CODE_DISCOUNT: put('listProductCodeDiscount'),
});

export const setDataCart = (data: CartLine[]) => ({ type: 'SET_DATA_CART', data });
export const actionAddToCart = (data: CartLine) => ({ type: 'ADD_TO_CART', data });
export const actionUpdateQuantityCart = (code: string, num: number) => ({
  type: 'UPDATE_QUANTITY_CART',
  code,
  num,
});
export const actionUpdateSelectItem = (data: Record<string, boolean>) => ({
  type: 'UPDATE_SELECT_ITEM',
  data,
});
export const deleteProduct = (code: string) => ({ type: 'REMOVE_FROM_CART', data: [code] });
/** These have been ordered. */
export const refreshCartAfterSaveSuccess = (data: string[]) => ({ type: 'REMOVE_FROM_CART', data });
export const setCartLeftovers = (data: Record<string, string>) => ({
  type: 'SET_CART_LEFTOVERS',
  data,
});
export const setListProductCodeDiscount = (data: string[]) => ({
  type: 'SET_LIST_PRODUCT_CODE_DISCOUNT',
  data,
});

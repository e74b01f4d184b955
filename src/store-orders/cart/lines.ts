import { equalVal } from '../../app/helpers/values';
import { appStore } from '../../app/store';
import { sendCartChange } from '../../store/cart';
import type { CartLine } from '../../store/records';
import { actionUpdateQuantityCart, deleteProduct } from '../../store/slices/cart';
import { removeNoteInList } from '../../store/slices/orders';
import { deselectVouchers } from '../../store-purchases/vouchers/choosing';

const { dispatch, getState } = appStore;

// Both functions deselect the vouchers, because these can have a minimum order value.

export function removeLine({ codeSelect: { code }, product, agency }: CartLine) {
  dispatch(deleteProduct(code));
  void sendCartChange({ code, num: 0, name: product.name_products });
  deselectVouchers();
  // Without products from this shop, the note to the shop is obsolete.
  const isLast = !getState().store.cart?.some((line) => equalVal(line.agency.id, agency.id));
  if (isLast) dispatch(removeNoteInList({ id: agency.id }));
}

export function changeQuantity({ codeSelect: { code }, product }: CartLine, num: number) {
  dispatch(actionUpdateQuantityCart(code, num));
  void sendCartChange({ code, num, name: product.name_products });
  deselectVouchers();
}

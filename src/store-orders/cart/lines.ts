import { STORE_CART_DELETE } from '../../app/constants/store';
import { debouncePerKey, equalVal } from '../../app/helpers/values';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { deleteProductInCart, updateProductQuantity } from '../../store/cart';
import type { CartLine } from '../../store/records';
import { actionUpdateQuantityCart, deleteProduct } from '../../store/slices/cart';
import { removeNoteInList } from '../../store/slices/orders';
import { resetListVoucherSelected, setListVoucherSelectedTemp } from '../../store/slices/vouchers';

const { dispatch, getState } = appStore;

/** Vouchers were chosen for another sum. */
function forgetVouchers() {
  dispatch(resetListVoucherSelected());
  dispatch(setListVoucherSelectedTemp([]));
}

export function removeLine({ codeSelect, agency }: CartLine) {
  dispatch(deleteProduct(codeSelect.code));
  deleteProductInCart(currentUser()?.id ?? '', codeSelect.code, STORE_CART_DELETE);
  forgetVouchers();
  // What the buyer told the shop holds for its other lines.
  const isLast = !getState().store.cart?.some((line) => equalVal(line.agency.id, agency.id));
  if (isLast) dispatch(removeNoteInList({ id: agency.id }));
}

/** The server hears of the last of several quick steps. */
export function changeQuantity({ codeSelect: { code } }: CartLine, num: number) {
  dispatch(actionUpdateQuantityCart(code, num));
  forgetVouchers();
  debouncePerKey(`cart ${code}`, () => {
    // It may have been taken out, or ordered, meanwhile.
    const line = getState().store.cart?.find(({ codeSelect }) => codeSelect.code === code);
    if (!line) return;
    updateProductQuantity(currentUser()?.id ?? '', code, line.num).catch(() => {
      // The phone keeps the new quantity; an order names it again.
    });
  });
}

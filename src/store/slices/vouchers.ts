import { ARRAY_TYPE_FREESHIP } from '../../app/constants/store';
import { equalVal } from '../../app/helpers/values';
import { put, slice } from '../../app/slice';
import type { CoinBalance, StoreVoucher } from '../records';

const isFreeship = ({ discount_type }: StoreVoucher) => ARRAY_TYPE_FREESHIP.includes(discount_type);

/** The user's coins and vouchers, and which of these he has chosen. */
export const vouchers = slice(
  {
    coin: {} as CoinBalance,
    /** null until they are known */
    listVoucher: null as StoreVoucher[] | null,
    /** on the screen where he chooses */
    listVoucherSelectTemp: [] as StoreVoucher[],
    /** for the next order */
    listVoucherSelect: [] as StoreVoucher[],
    voucher: null as StoreVoucher | null,
    /** what the goods cost that vouchers are for */
    totalProducts: 0,
  },
  {
    SET_COIN: put('coin'),
    SET_LIST_VOUCHER: put('listVoucher'),
    SET_LIST_VOUCHER_SELECTED: put('listVoucherSelect'),
    SET_LIST_VOUCHER_SELECTED_TEMP: put('listVoucherSelectTemp'),
    ADD_TO_LIST_VOUCHER_TEMP: (state, { data }: { data: StoreVoucher }) => {
      const chosen = state.listVoucherSelectTemp;
      const others = chosen.filter(({ id }) => !equalVal(id, data.id));
      if (others.length < chosen.length) return { ...state, listVoucherSelectTemp: others };
      // Only one voucher can pay for the shipping.
      const kept = isFreeship(data) ? chosen.filter((voucher) => !isFreeship(voucher)) : chosen;
      return { ...state, listVoucherSelectTemp: [...kept, data] };
    },
    SET_VOUCHER: put('voucher'),
    SET_SUM_CHECK_VOUCHER: put('totalProducts'),
  },
);

export const setCoin = (data: CoinBalance) => ({ type: 'SET_COIN', data });
export const setListVoucher = (data: StoreVoucher[]) => ({ type: 'SET_LIST_VOUCHER', data });
export const cleanListVoucherStore = () => setListVoucher([]);
export const setListVoucherSelected = (data: StoreVoucher[]) => ({
  type: 'SET_LIST_VOUCHER_SELECTED',
  data,
});
export const resetListVoucherSelected = () => setListVoucherSelected([]);
export const setListVoucherSelectedTemp = (data: StoreVoucher[]) => ({
  type: 'SET_LIST_VOUCHER_SELECTED_TEMP',
  data,
});
/** Chooses a voucher, or puts it back. */
export const addToListVoucherTemp = (data: StoreVoucher) => ({
  type: 'ADD_TO_LIST_VOUCHER_TEMP',
  data,
});
export const setVoucher = (data: StoreVoucher | null) => ({ type: 'SET_VOUCHER', data });
export const setSumCheckVoucher = (data: number) => ({ type: 'SET_SUM_CHECK_VOUCHER', data });

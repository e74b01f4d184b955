import { ARRAY_TYPE_FREESHIP } from '../app/constants/store';
import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { put, slice } from '../app/slice';
import type {
  CartLine,
  CartNote,
  CoinBalance,
  HomeVoucher,
  MarketingPopup,
  OrderEstimate,
  Place,
  Shop,
  StoreAddressInfo,
  StoreArticle,
  StoreBanner,
  StoreCategory,
  StoreHomeData,
  StoreOrder,
  StoreProduct,
  StoreVoucher,
  WheelPrize,
} from './records';
import { videoCases, videosInitial } from './videos';

/** `code`: of a lucky draw, not yet shown to the person who has won it */
const gameWithRewardInitial = { code: null as string | null };
export const gameWithRewardReducer = slice(gameWithRewardInitial, {
  SET_CODE_GAME_WITH_REWARD: put('code'),
});

const storeInitial = {
  categorys: [] as StoreCategory[],
  productSuggests: [] as StoreProduct[],
  banners: [] as StoreBanner[],
  bannerHeader: [] as StoreBanner[],
  /** columns */
  buttonMenus: [] as StoreBanner[][],
  youtube: null as StoreHomeData['youtube'],
  page: [] as StoreBanner[],
  /** what cards of products show beforehand */
  listDiscountProductCodeInHome: [] as HomeVoucher[],
  /** the front page: 0 not loaded, 1 loaded, 2 failed */
  isData: 0,
  linkYoutubeShare: null as string | null,
  listTitleFilter: [] as unknown[],
  /** null until it is known; what the person puts into it meanwhile stands there alone */
  cart: null as CartLine[] | null,
  /** Variants that have left the cart here, but not yet at the server: by code, why (a `STORE_CART_*`). */
  cartLeftovers: {} as Record<string, string>,
  coin: {} as CoinBalance,
  /** null until they are known */
  listVoucher: null as StoreVoucher[] | null,
  listVoucherSelectTemp: [] as StoreVoucher[],
  listVoucherSelect: [] as StoreVoucher[],
  voucher: null as StoreVoucher | null,
  totalProducts: 0,
  listProductCodeDiscount: [] as string[],
  dataEstimate: null as OrderEstimate | null,
  /** null until they are known */
  listOrder: null as StoreOrder[] | null,
  userInfo: null as StoreAddressInfo | null,
  /** null until they are known */
  /** what there is to choose from for an address, by `keyOfPlaces` */
  places: {} as Readonly<Record<string, readonly Place[]>>,
  /** 1: this address is new, and an installation there has not been priced yet */
  statusCheckRequireSetup: { status: 0, address: null } as NewAddress,
  /** the server is taking orders */
  isOrdering: false,
  agentInfo: null as { agency: Shop } | null,
  agencySelect: null as Shop | null,
  /** null until they are known */
  listAgencyStore: null as Shop[] | null,
  infoAgencyFromDeeplink: null as Shop | null,
  idAgencyFromDeeplink: null as number | null,
  idProductFromDeepLink: null as number | null,
  openStoreTab: false,
  /** by shop */
  listNote: {} as Record<string, CartNote>,
  /** the banner or popup that was opened last */
  idModalMarketing: null as Id | null,
  popups: [] as MarketingPopup[],
  notifyNotRead: 0,
  arrayNotifyRead: [] as Id[],
  isShowStoreNew: 0 as number | boolean,
  /** null until they are known */
  spinWheel: null as WheelPrize[] | null,
  /** 1: a shared post has brought something, which the lucky wheel has not counted yet */
  checkShareState: 0,
  /** articles that pay for being shared; null until they are known */
  post: null as StoreArticle[] | null,
  ...videosInitial,
};
export type StoreState = typeof storeInitial;
interface NewAddress {
  status: 0 | 1;
  address: StoreAddressInfo | null;
}

/** Changes one line of the cart. */
const inCart = (state: StoreState, code: string, change: Partial<CartLine>): StoreState => ({
  ...state,
  cart:
    state.cart?.map((line) => (line.codeSelect.code === code ? { ...line, ...change } : line)) ??
    null,
});
const withoutCodes = (state: StoreState, codes: readonly string[]): StoreState => ({
  ...state,
  cart: state.cart?.filter(({ codeSelect }) => !codes.includes(codeSelect.code)) ?? null,
});
const isFreeship = ({ discount_type }: StoreVoucher) => ARRAY_TYPE_FREESHIP.includes(discount_type);

export const storeReducer = slice<StoreState>(storeInitial, {
  // the front page
  SET_LIST_DATA_HOME_STORE: (state, { data }: { data: StoreHomeData }) => ({
    ...state,
    categorys: data.categorys,
    productSuggests: data.productSuggests,
    banners: data.banners ?? [],
    bannerHeader: data.bannerHeader ?? [],
    buttonMenus: data.buttonMenus ?? [],
    youtube: data.youtube ?? null,
    page: data.page ?? [],
    listDiscountProductCodeInHome: data.vouchers ?? [],
  }),
  SET_CHECK_DATA_STORE: put('isData'),
  SET_STORE_LINK_YOUTUBE_SHARE: put('linkYoutubeShare'),
  SET_POPUPS: put('popups'),
  SET_ID_MODAL_MARKETING: put('idModalMarketing'),
  SET_IS_SHOW_NEW_STORE: put('isShowStoreNew'),
  SET_DATA_SPIN_WHEEL: put('spinWheel'),
  SET_STATE_SHARE_STATE: put('checkShareState'),
  SET_LIST_POST_STORE: put('post'),

  // the cart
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
  REMOVE_FROM_CART: (state, { data }: { data: string[] }) => withoutCodes(state, data),
  SET_CART_LEFTOVERS: put('cartLeftovers'),
  SET_LIST_PRODUCT_CODE_DISCOUNT: put('listProductCodeDiscount'),

  // coins and vouchers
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

  // orders
  SET_DATA_ESTIMATE: put('dataEstimate'),
  SET_IS_ORDERING: put('isOrdering'),
  SET_LIST_ORDER: put('listOrder'),
  SET_PRODUCT_RATED: (state, { id, code }: { id: Id; code: Id }) => ({
    ...state,
    listOrder: (state.listOrder ?? []).map((order) =>
      equalVal(order.id, id)
        ? {
            ...order,
            products: order.products?.map((line) =>
              equalVal(line.product_id, code) ? { ...line, rating_status: '1' } : line,
            ),
          }
        : order,
    ),
  }),

  // the buyer and who serves him
  SET_USER_ADDRESS_INFO: put('userInfo'),
  SET_PLACES: (state, { key, data }: ReturnType<typeof setPlaces>) => ({
    ...state,
    places: { ...state.places, [key]: data },
  }),
  SET_STATUS_CHECK_REQUIRE_SETUP: put('statusCheckRequireSetup'),
  SET_AGENT_INFO: put('agentInfo'),
  SET_AGENCY_SHOP_SELECT: put('agencySelect'),
  SET_LIST_AGENCY_STORE: put('listAgencyStore'),
  SET_INFO_AGENCY_FROM_DEEPLINK: put('infoAgencyFromDeeplink'),
  ADD_NOTE_TO_LIST: (state, { data }: { data: { id: Id } & Partial<CartNote> }) => {
    const { id, ...note } = data;
    const known = state.listNote[id] ?? { note: '', setup: false };
    return { ...state, listNote: { ...state.listNote, [id]: { ...known, ...note } } };
  },
  REMOVE_NOTE_IN_LIST: (state, { data }: { data: { id: Id } }) => {
    const { [data.id]: _, ...listNote } = state.listNote;
    return { ...state, listNote };
  },
  CLEAR_LIST_NOTE: (state) => ({ ...state, listNote: {} }),

  // notices and links
  SET_NOTIFY_NOT_READ: put('notifyNotRead'),
  ADD_ID_NOTIFY_TO_LIST_READ: (state, { data }: { data: Id }) => ({
    ...state,
    arrayNotifyRead: [...state.arrayNotifyRead, data],
  }),
  SET_ID_PRODUCT_FROM_DEEP_LINK: put('idProductFromDeepLink'),
  SET_ID_AGENCY_FROM_DEEPLINK: put('idAgencyFromDeeplink'),
  SET_OPEN_STORE_TAB: put('openStoreTab'),

  ...videoCases<StoreState>(),
});

export const setCodeGameWithReward = (data: string | null) => ({
  type: 'SET_CODE_GAME_WITH_REWARD',
  data,
});
export const setIdProductFromDeepLink = (data: number) => ({
  type: 'SET_ID_PRODUCT_FROM_DEEP_LINK',
  data,
});
export const setIdAgencyFromDeeplink = (data: number | null) => ({
  type: 'SET_ID_AGENCY_FROM_DEEPLINK',
  data,
});
export const setOpenStoreTab = (data: boolean) => ({ type: 'SET_OPEN_STORE_TAB', data });
/** 1 or 0 from the staff's switch; false after a session */
export const setIsShowNewStore = (data: 0 | 1 | false) => ({ type: 'SET_IS_SHOW_NEW_STORE', data });
export const setIdModalMarketing = (data: Id | null) => ({ type: 'SET_ID_MODAL_MARKETING', data });
export const setPopups = (data: MarketingPopup[]) => ({ type: 'SET_POPUPS', data });

export const setListDataHomeStore = (data: StoreHomeData) => ({
  type: 'SET_LIST_DATA_HOME_STORE',
  data,
});
export const setCheckDataStore = (data: 1 | 2) => ({ type: 'SET_CHECK_DATA_STORE', data });
export const setStoreLinkYoutubeShare = (data: string | null) => ({
  type: 'SET_STORE_LINK_YOUTUBE_SHARE',
  data,
});
export const setDataSpinWheel = (data: WheelPrize[]) => ({ type: 'SET_DATA_SPIN_WHEEL', data });
export const setStateShareState = (data: 0 | 1) => ({ type: 'SET_STATE_SHARE_STATE', data });
export const setListPostStore = (data: StoreArticle[]) => ({ type: 'SET_LIST_POST_STORE', data });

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

export const setDataEstimate = (data: OrderEstimate | null) => ({
  type: 'SET_DATA_ESTIMATE',
  data,
});
export const setIsOrdering = (data: boolean) => ({ type: 'SET_IS_ORDERING', data });
export const setListOrder = (data: StoreOrder[]) => ({ type: 'SET_LIST_ORDER', data });
/** The user has rated a variant that he bought with an order. */
export const setProductRated = (id: Id, code: Id) => ({ type: 'SET_PRODUCT_RATED', id, code });

export const setUserAddressInfo = (data: StoreAddressInfo | null) => ({
  type: 'SET_USER_ADDRESS_INFO',
  data,
});
export const setPlaces = (key: string, data: readonly Place[]) => ({
  ...{ type: 'SET_PLACES', key, data },
});
export const setStatusCheckRequireSetup = (data: NewAddress) => ({
  type: 'SET_STATUS_CHECK_REQUIRE_SETUP',
  data,
});
export const setAgentInfo = (data: { agency: Shop } | null) => ({ type: 'SET_AGENT_INFO', data });
export const setAgencyShopSelect = (data: Shop | null) => ({
  type: 'SET_AGENCY_SHOP_SELECT',
  data,
});
export const setListAgencyStore = (data: Shop[]) => ({ type: 'SET_LIST_AGENCY_STORE', data });
export const setInfoAgencyFromDeeplink = (data: Shop | null) => ({
  type: 'SET_INFO_AGENCY_FROM_DEEPLINK',
  data,
});
export const addNoteToList = (data: { id: Id } & Partial<CartNote>) => ({
  type: 'ADD_NOTE_TO_LIST',
  data,
});
export const removeNoteInList = (data: { id: Id }) => ({ type: 'REMOVE_NOTE_IN_LIST', data });
export const clearListNote = () => ({ type: 'CLEAR_LIST_NOTE' });

/** The user looks at the current event. It changes nothing here; the invitations to it are done with. */
export const storeEventSeen = () => ({ type: 'STORE_EVENT_SEEN' });
export const setNotifyNotRead = (data: number) => ({ type: 'SET_NOTIFY_NOT_READ', data });
export const addIdNotifyToListRead = (data: Id) => ({ type: 'ADD_ID_NOTIFY_TO_LIST_READ', data });

declare module '../app/store' {
  interface RootState {
    gameWithReward: typeof gameWithRewardInitial;
    store: typeof storeInitial;
  }
}

import type { Id, Numeric } from '../app/records';
import { put, slice } from '../app/slice';

/** Anything of the store that leads somewhere when it is tapped. */
export interface StoreBanner {
  id: Id;
  /** a `TYPE_STORE_*` */
  type_data: string;
  /** id or address of what it leads to */
  data: Numeric;
}

/** A campaign that opens by itself above a screen. */
export interface MarketingPopup extends StoreBanner {
  /** the screen that it is for */
  display_location: string;
  /** addresses of its pictures */
  image?: string[];
}

/** `code`: of a lucky draw, not yet shown to the person who has won it */
const gameWithRewardInitial = { code: null as string | null };
export const gameWithRewardReducer = slice(gameWithRewardInitial, {
  SET_CODE_GAME_WITH_REWARD: put('code'),
});

const storeInitial = {
  categorys: [] as unknown[],
  productSuggests: [] as unknown[],
  banners: [] as unknown[],
  bannerHeader: [] as unknown[],
  buttonMenus: [] as unknown[],
  youtube: null as unknown,
  page: null as unknown,
  listDiscountProductCodeInHome: [] as unknown[],
  isData: 0,
  linkYoutubeShare: null as unknown,
  listTitleFilter: [] as unknown[],
  cart: [] as unknown[],
  coin: {} as Record<string, unknown>,
  listVoucher: [] as unknown[],
  listVoucherSelectTemp: [] as unknown[],
  listVoucherSelect: [] as unknown[],
  voucher: null as unknown,
  totalProducts: 0,
  listProductCodeDiscount: [] as unknown[],
  dataEstimate: null as unknown,
  listOrder: [] as unknown[],
  userInfo: null as unknown,
  listProvince: [] as unknown[],
  statusCheckRequireSetup: null as unknown,
  agentInfo: null as unknown,
  agencySelect: null as unknown,
  listAgencyStore: [] as unknown[],
  infoAgencyFromDeeplink: null as unknown,
  idAgencyFromDeeplink: null as number | null,
  idProductFromDeepLink: null as number | null,
  openStoreTab: false,
  listNote: {} as Record<string, unknown>,
  /** the banner or popup that was opened last */
  idModalMarketing: null as Id | null,
  popups: [] as MarketingPopup[],
  notifyNotRead: 0,
  arrayNotifyRead: [] as unknown[],
  isShowStoreNew: 0 as number | boolean,
  spinWheel: [] as unknown[],
  checkShareState: 0,
  post: [] as unknown[],
  indexFirstVideo: 0,
  refreshVideoStore: false,
  idVideoFromDeepLink: 0,
  listVideoByTag: [] as unknown[],
  itemReelTagHeight: 0,
  isHasSetHeightVideoByTag: false,
  infoDownload: { isShowModal: false, url: null as string | null },
  infoDownloadFromTag: { isShowModal: false, url: null as string | null },
  comments: {} as Record<string, unknown>,
  countComment: {} as Record<string, unknown>,
  idVideoCommentDeleteSuccess: null as unknown,
  loadIdCommentChild: null as unknown,
};
export const storeReducer = slice(storeInitial, {
  SET_ID_PRODUCT_FROM_DEEP_LINK: put('idProductFromDeepLink'),
  SET_ID_AGENCY_FROM_DEEPLINK: put('idAgencyFromDeeplink'),
  SET_ID_VIDEO_FROM_DEEP_LINK: put('idVideoFromDeepLink'),
  SET_OPEN_STORE_TAB: put('openStoreTab'),
  SET_REFRESH_VIDEO_STORE: put('refreshVideoStore'),
  SET_IS_SHOW_NEW_STORE: put('isShowStoreNew'),
  SET_ID_MODAL_MARKETING: put('idModalMarketing'),
  SET_POPUPS: put('popups'),
});

export const setCodeGameWithReward = (data: string | null) => ({
  type: 'SET_CODE_GAME_WITH_REWARD',
  data,
});
export const setIdProductFromDeepLink = (data: number) => ({
  type: 'SET_ID_PRODUCT_FROM_DEEP_LINK',
  data,
});
export const setIdAgencyFromDeeplink = (data: number) => ({
  type: 'SET_ID_AGENCY_FROM_DEEPLINK',
  data,
});
export const setIdVideoFromDeepLink = (data: number) => ({
  type: 'SET_ID_VIDEO_FROM_DEEP_LINK',
  data,
});
export const setOpenStoreTab = (data: boolean) => ({ type: 'SET_OPEN_STORE_TAB', data });
export const setRefreshVideoStore = (data: boolean) => ({ type: 'SET_REFRESH_VIDEO_STORE', data });
/** 1 or 0 from the staff's switch; false after a session */
export const setIsShowNewStore = (data: 0 | 1 | false) => ({ type: 'SET_IS_SHOW_NEW_STORE', data });
export const setIdModalMarketing = (data: Id | null) => ({ type: 'SET_ID_MODAL_MARKETING', data });
export const setPopups = (data: MarketingPopup[]) => ({ type: 'SET_POPUPS', data });

declare module '../app/store' {
  interface RootState {
    gameWithReward: typeof gameWithRewardInitial;
    store: typeof storeInitial;
  }
}

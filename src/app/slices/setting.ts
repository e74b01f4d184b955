import {
  KEY_DATA_SETTING_SHOW_LUNAR_DAY,
  KEY_DATA_SETTING_SHOW_WIFI,
  KEY_DATA_SETTING_STORE,
  KEY_DATA_USER_RIVOLOCK,
} from '../constants/storageKeys';
import type { DeviceRecord, HeaderDevice, Numeric } from '../records';
import { put, RESET_USER, slice } from '../slice';
import { setLocalStorage, setText } from '../storage';
import type { Effect } from '../store';
import { type LanguageCode, VIETNAM } from '../texts/translate';

/** How many items of each kind wait for the user. Lower one with `lowerCounter`. */
export interface NotifyCounters {
  deviceReceive: Numeric;
  homeNotActive: Numeric;
  inviteJoinThiefTeam: Numeric;
  notifyAppUnread: Numeric;
  inviteJoinRfTeam: Numeric;
  devicesNearWarrantyExpiration: Numeric;
  homeReceivedTransfers: Numeric;
  homeTransfers: Numeric;
}

/** One card of the home banner. Its kind (`app/constants/notices.ts`) decides what else it carries. */
export interface BannerItem {
  type: string;
  value?: Numeric;
  id?: Numeric;
  keyTranslate?: string;
  timecreate?: string;
  title?: string;
  text?: string;
  description?: string;
  img?: string;
  link?: string;
  recommend_image?: string;
  /** the user hid it */
  isHind?: boolean;
  [member: string]: unknown;
}
interface BannerList {
  /** the server's mark of the last change */
  banner_last_update_time: string;
  banners: BannerItem[];
}
interface LandingPageList {
  store_landing_page_last_update: string;
  banners: BannerItem[];
}

/** A device chosen for the home header, and whether it shows there. */
export interface HeaderSlot {
  isShow: boolean;
  data: HeaderDevice | null;
}

/** Session of the lock maker's cloud. */
export interface LockCloudLogin {
  access_token: string;
  refresh_token: string;
  /** when the session ends, as an ISO date */
  dateExp?: string;
  [member: string]: unknown;
}

export interface ServerData {
  /** how many network cameras a user may add */
  cam_rtsp_maximum_config: number;
  [member: string]: unknown;
}

export interface SettingState {
  listContact: unknown[] | null;
  /** device controls make the phone vibrate */
  vibrate: boolean;
  language: LanguageCode;
  /** automations are suggested */
  activeCollectionSuggest: boolean;
  isShowStore: boolean;
  /** device screens show their Wi-Fi details; for administrators */
  showWifi: boolean;
  showLunarDay: boolean;
  isShowMultipleViewCamera: boolean;
  /** the last notice that a shared device was taken away */
  notificationRemoveDevice: { title: string; device: DeviceRecord | null };
  isSlockConnectingShowed: boolean;
  dataLoginTtlock: LockCloudLogin | null;
  countNotify: NotifyCounters;
  bannerNotify: BannerItem[];
  bannerNotifyLandingPage: BannerItem[];
  loadingBannerNotify: boolean;
  bannerOnly: BannerList;
  bannerOnlyLandingPage: LandingPageList;
  dataTechnicalSupported: unknown;
  dataRateAgency: unknown;
  /** the home's start request is due */
  isLoadApiMerger: boolean;
  showHomeATM: HeaderSlot;
  showHomeDoor: HeaderSlot;
  showHomeThs: HeaderSlot;
  showCalendar: boolean;
  dataOther: ServerData;
}

declare module '../store' {
  interface RootState {
    setting: SettingState;
  }
}

const noCounters: NotifyCounters = {
  deviceReceive: 0,
  homeNotActive: 0,
  inviteJoinThiefTeam: 0,
  notifyAppUnread: 0,
  inviteJoinRfTeam: 0,
  devicesNearWarrantyExpiration: 0,
  homeReceivedTransfers: 0,
  homeTransfers: 0,
};
const noBanners: BannerList = { banner_last_update_time: '', banners: [] };
const noLandingPages: LandingPageList = { store_landing_page_last_update: '', banners: [] };
const hidden: HeaderSlot = { isShow: false, data: null };

const initial: SettingState = {
  listContact: null,
  vibrate: true,
  language: VIETNAM,
  activeCollectionSuggest: true,
  isShowStore: true,
  showWifi: false,
  showLunarDay: true,
  isShowMultipleViewCamera: false,
  notificationRemoveDevice: { title: '', device: null },
  isSlockConnectingShowed: false,
  dataLoginTtlock: null,
  countNotify: noCounters,
  bannerNotify: [],
  bannerNotifyLandingPage: [],
  loadingBannerNotify: false,
  bannerOnly: noBanners,
  bannerOnlyLandingPage: noLandingPages,
  dataTechnicalSupported: 0,
  dataRateAgency: 0,
  isLoadApiMerger: false,
  showHomeATM: hidden,
  showHomeDoor: hidden,
  showHomeThs: hidden,
  showCalendar: false,
  dataOther: { cam_rtsp_maximum_config: 0 },
};

type Slots = Record<'ths' | 'door' | 'atm', HeaderSlot>;

export const settingReducer = slice<SettingState>(initial, {
  // What was chosen for the phone stays.
  [RESET_USER]: ({
    vibrate,
    language,
    activeCollectionSuggest,
    isShowStore,
    isShowMultipleViewCamera,
  }) => ({
    ...initial,
    ...{ vibrate, language, activeCollectionSuggest, isShowStore, isShowMultipleViewCamera },
    isLoadApiMerger: true,
  }),
  ACTION_SET_VIBRATE: put('vibrate', 'vibrate'),
  ACTION_SET_IS_LOAD_API_MERGER: put('isLoadApiMerger', 'isLoadApiMerger'),
  ACTION_SET_DATA_LOGIN_RIVOLOCK: put('dataLoginTtlock', 'dataLoginTtlock'),
  ACTION_SET_LIST_CONTACT: put('listContact', 'listContact'),
  ACTION_SET_SHOW_CALENDAR: put('showCalendar'),
  SET_COUNT_NOTIFICATION: put('countNotify', 'countNotify'),
  SET_LANGUAGE: put('language', 'language'),
  SET_SHOW_WIFI: put('showWifi', 'showWifi'),
  SET_SHOW_LUNAR_DAY: put('showLunarDay', 'showLunarDay'),
  SET_SHOW_STORE_TAB: put('isShowStore', 'visible'),
  SET_SHOW_TAB_MULTIPLE_CAMERA: put('isShowMultipleViewCamera', 'visible'),
  SET_ACTIVE_COLLECTION_SUGGEST: put('activeCollectionSuggest'),
  SET_NOTIFICATION_MODAL_REMOVE_DEVICE: put('notificationRemoveDevice'),
  SET_SHOW_MODAL_VIEW_SLOCK_CONNECTING: put('isSlockConnectingShowed', 'state'),
  SET_DATA_TECHNICAL_SUPPORT: put('dataTechnicalSupported', 'dataTechnicalSupported'),
  SET_DATA_RATE_AGENT: put('dataRateAgency'),
  SET_DATA_OTHER: put('dataOther', 'dataOther'),

  SET_LOADING_BANNER_ONLY: put('loadingBannerNotify'),
  SET_BANNER_ONLY: put('bannerOnly'),
  SET_DATA_BANNER_LANDING_ONLY: put('bannerOnlyLandingPage'),
  SET_BANNER_AND_NOTIFY: put('bannerNotify', 'itemTemp'),
  UPDATE_LIST_BANNER_NOTIFY: (state, { itemTemp }: { itemTemp: BannerItem }) => ({
    ...state,
    bannerNotify: state.bannerNotify.some((item) => item.type === itemTemp.type)
      ? state.bannerNotify.map((item) => (item.type === itemTemp.type ? itemTemp : item))
      : [...state.bannerNotify, itemTemp],
  }),
  CLEAN_DATA_BANNER_NOTIFY: (state) => ({
    ...state,
    bannerOnly: noBanners,
    bannerNotify: [],
  }),
  CLEAN_DATA_BANNER_LANDING_ONLY: (state) => ({
    ...state,
    bannerOnlyLandingPage: noLandingPages,
    bannerNotifyLandingPage: [],
  }),

  ACTION_SET_SHOW_HOME_ATM: put('showHomeATM'),
  ACTION_SET_SHOW_HOME_DOOR: put('showHomeDoor'),
  ACTION_SET_SHOW_HOME_THS: put('showHomeThs'),
  SET_ALL_DEVICE_HEADER_SHOW_HOME: (state, { data }: { data: Slots }) => ({
    ...state,
    showHomeThs: data.ths,
    showHomeDoor: data.door,
    showHomeATM: data.atm,
  }),
});

/** The flag of the multi-camera tab is stored under the name of its action. */
export const SET_SHOW_TAB_MULTIPLE_CAMERA = 'SET_SHOW_TAB_MULTIPLE_CAMERA';

export const settingEffects: Record<string, Effect> = {
  ACTION_SET_DATA_LOGIN_RIVOLOCK: ({ dataLoginTtlock }) =>
    void setLocalStorage(KEY_DATA_USER_RIVOLOCK, dataLoginTtlock),
  SET_SHOW_STORE_TAB: ({ visible }) => void setLocalStorage(KEY_DATA_SETTING_STORE, visible),
  SET_SHOW_TAB_MULTIPLE_CAMERA: ({ visible }) =>
    void setLocalStorage(SET_SHOW_TAB_MULTIPLE_CAMERA, visible),
  SET_SHOW_WIFI: ({ showWifi }) => void setText(KEY_DATA_SETTING_SHOW_WIFI, String(showWifi)),
  SET_SHOW_LUNAR_DAY: ({ showLunarDay }) =>
    void setText(KEY_DATA_SETTING_SHOW_LUNAR_DAY, String(showLunarDay)),
};

export const setVibrate = (vibrate: boolean) => ({ type: 'ACTION_SET_VIBRATE', vibrate });
export const setIsLoadApiMerger = (isLoadApiMerger: boolean) => ({
  type: 'ACTION_SET_IS_LOAD_API_MERGER',
  isLoadApiMerger,
});
export const setDataUserTTlock = (dataLoginTtlock: LockCloudLogin | null) => ({
  type: 'ACTION_SET_DATA_LOGIN_RIVOLOCK',
  dataLoginTtlock,
});
export const setShowCalendar = (data: boolean) => ({ type: 'ACTION_SET_SHOW_CALENDAR', data });
export const setLanguage = (language: LanguageCode) => ({ type: 'SET_LANGUAGE', language });
export const setShowWifi = (showWifi: boolean) => ({ type: 'SET_SHOW_WIFI', showWifi });
export const setShowLunarDay = (showLunarDay: boolean) => ({
  type: 'SET_SHOW_LUNAR_DAY',
  showLunarDay,
});
export const setShowStoreTab = (visible: boolean) => ({ type: 'SET_SHOW_STORE_TAB', visible });
export const setShowTabMultipleCamera = (visible: boolean) => ({
  type: SET_SHOW_TAB_MULTIPLE_CAMERA,
  visible,
});
export const setActiveCollectionSuggest = (data: boolean) => ({
  type: 'SET_ACTIVE_COLLECTION_SUGGEST',
  data,
});
export const setNotificationModalRemoveDevice = (
  data: SettingState['notificationRemoveDevice'],
) => ({ type: 'SET_NOTIFICATION_MODAL_REMOVE_DEVICE', data });
export const setShowModalViewSlockConnecting = (state: boolean) => ({
  type: 'SET_SHOW_MODAL_VIEW_SLOCK_CONNECTING',
  state,
});
export const setDataTechnicalSupported = (dataTechnicalSupported: unknown) => ({
  type: 'SET_DATA_TECHNICAL_SUPPORT',
  dataTechnicalSupported,
});
export const setDataRateAgency = (data: unknown) => ({ type: 'SET_DATA_RATE_AGENT', data });
export const setDataOther = (dataOther: ServerData) => ({ type: 'SET_DATA_OTHER', dataOther });

/** Puts the devices chosen for the home header in place, all three at once. */
export const setDataHeaderDevice = (data: Slots) => ({
  type: 'SET_ALL_DEVICE_HEADER_SHOW_HOME',
  data,
});
export const setShowHomeAtm = (data: HeaderSlot) => ({ type: 'ACTION_SET_SHOW_HOME_ATM', data });
export const setShowHomeDoor = (data: HeaderSlot) => ({ type: 'ACTION_SET_SHOW_HOME_DOOR', data });

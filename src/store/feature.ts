import * as routes from '../app/constants/routes';
import { CHECK_SHOW_NEW_STORE_LOCAL } from '../app/constants/storageKeys';
import { FlagGlobal } from '../app/flags';
import type { RoutesOf } from '../app/navigation/routes';
import { getLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { changeCart, recentCartChanges } from './cart';
import { DetailProductStore } from './catalogue/DetailProductStore';
import { StoreScreen } from './catalogue/StoreScreen';
import { StoreSearchScreen } from './catalogue/StoreSearchScreen';
import { StoreHomeScreen } from './home/StoreHomeScreen';
import { openStoreLink } from './links';
import { ListNotificationScreen } from './lists/ListNotificationScreen';
import { AgencyShopView, CategoryProductScreen, ListProductByVoucher } from './lists/productPages';
import { SearchProductScreen } from './lists/SearchProductScreen';
import { getPopup } from './marketing';
import { ViewListDeviceFromNotifyScreen } from './measuring/ViewListDeviceFromNotifyScreen';
import { recentOrders } from './newOrders';
import { GameWithRewardScreen } from './prizes/GameWithRewardScreen';
import { checkPrizeCodeGame } from './prizes/prizes';
import { DetailStoreScreen } from './product/DetailStoreScreen';
import { AddRateProductScreen } from './ratings/AddRateProductScreen';
import { ViewAllReviewScreen } from './reviews/ViewAllReviewScreen';
import { setIsShowNewStore } from './slices/frontPage';
import { gameWithRewardReducer } from './slices/prizes';
import { storeReducer } from './slices/store';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

async function restoreStoreChoice() {
  const choice = await getLocalStorage<{ isShow: 0 | 1 }>(CHECK_SHOW_NEW_STORE_LOCAL);
  if (choice) appStore.dispatch(setIsShowNewStore(choice.isShow));
}

function clearStore() {
  appStore.dispatch(setIsShowNewStore(false));
  FlagGlobal.checkDataOpenLink = {
    dataHome: false,
    dataCoin: false,
    dataAddress: false,
    dataCart: false,
  };
  recentCartChanges.clear();
  recentOrders.clear();
}

const screens = {
  [routes.KEY_DETAIL_STORE]: { component: () => DetailStoreScreen },
  [routes.KEY_DEVICES_MEASURING_ENERGY]: { component: () => ViewListDeviceFromNotifyScreen },
  [routes.KEY_REVIEW_SCREEN]: { component: () => ViewAllReviewScreen },
  [routes.KEY_SEARCH_STORE]: { component: () => SearchProductScreen },
  [routes.KEY_STORE_CATEGORY_SCREEN]: { component: () => CategoryProductScreen },
  [routes.KEY_VIEW_PRODUCT_BY_VOUCHER]: { component: () => ListProductByVoucher },
  [routes.KEY_AGENCY_SHOP_VIEW]: { component: () => AgencyShopView },
  [routes.STORE_NOTIFICATION]: { component: () => ListNotificationScreen },
  [routes.KEY_NAME_TAB_STORE]: { component: () => StoreScreen },
  [routes.KEY_SCREEN_STORE_SEARCH]: { component: () => StoreSearchScreen },
  [routes.KEY_SCREEN_DETAIL_PRODUCT]: { component: () => DetailProductStore },
  [routes.ADD_RATE_PRODUCT_VIEW]: { component: () => AddRateProductScreen },
  [routes.KEY_GAME_WITH_REWARDS]: { component: () => GameWithRewardScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {
    [routes.KEY_NAME_TAB_STORE_MAIN]: undefined;
  }
}

export const store = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { gameWithReward: gameWithRewardReducer, store: storeReducer },
  jobs: [changeCart],
  restore: restoreStoreChoice,
  onHomeOpen: ({ id }) => getPopup(id),
  afterSetup: { reward: ({ created }) => checkPrizeCodeGame(created) },
  tabs: {
    [routes.KEY_NAME_TAB_STORE_MAIN]: {
      component: () => StoreHomeScreen,
      label: 'store.tab',
      icon: 'storefront',
      order: 3,
      isPresent: ({ setting }) => setting.isShowStore,
    },
  },
  screens,
  onSignOut: clearStore,
  onLink: openStoreLink,
} satisfies Feature;

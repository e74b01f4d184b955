import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { reportArticleShare } from './articles/requests';
import { ViewAllPostScreen } from './articles/ViewAllPostScreen';
import { ViewPostScreen } from './articles/ViewPostScreen';
import { DetailEventStore } from './events/DetailEventStore';
import { DetailNewsScreen } from './rewards/DetailNewsScreen';
import { HistoryWarranty } from './rewards/HistoryWarranty';
import { ListDeviceExtendedWarrantyScreen } from './rewards/ListDeviceExtendedWarrantyScreen';
import { NewsScreen } from './rewards/NewsScreen';
import { postReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [routes.KEY_DETAIL_EVENT_STORE]: { component: () => DetailEventStore },
  [routes.KEY_VIEW_ALL_POST_STORE]: { component: () => ViewAllPostScreen },
  [routes.KEY_DETAIL_POST_SCREEN]: { component: () => ViewPostScreen },
  [routes.KEY_NAME_LIST_DEVICE_EXTENDED_WARRANTY]: {
    component: () => ListDeviceExtendedWarrantyScreen,
  },
  [routes.KEY_SCREEN_NEWS]: { component: () => NewsScreen },
  [routes.KEY_DETAIL_NEWS_SCREEN]: { component: () => DetailNewsScreen },
  [routes.KEY_HISTORY_EXTENDED_WARRANTY]: { component: () => HistoryWarranty },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const storePosts = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { post: postReducer },
  screens,
  jobs: [reportArticleShare],
} satisfies Feature;

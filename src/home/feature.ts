import { KEY_NAME_HOME } from '../app/constants/routes';
import { restoreNotices } from '../app/startReply';
import type { Feature } from '../feature';
import { ignoreFailure } from '../platform/ignoreFailure';
import { HomeTab } from './screens/HomeTab';
import { headerBackgroundReducer } from './slices/backgroundHeader';
import { BannerReducer, getDataVisibleBanner } from './slices/banner';
import { suggestReducer } from './slices/suggest';
import { weatherReducer } from './slices/weather';
import { handleStartReply, restoreBanners } from './startReply';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';
import { restoreWeather } from './weather';

declare module '../app/navigation/routes' {
  interface Routes {
    [KEY_NAME_HOME]: undefined;
  }
}

export const home = {
  slices: {
    suggest: suggestReducer,
    backgroundHeader: headerBackgroundReducer,
    banner: BannerReducer,
    weather: weatherReducer,
  },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  tabs: {
    [KEY_NAME_HOME]: { component: () => HomeTab, label: 'home', icon: 'home', order: 0 },
  },
  restore: async () =>
    void (await Promise.all([restoreWeather(), restoreNotices(), restoreBanners()])),
  onSignIn: getDataVisibleBanner,
  onStartReply: (reply) => void handleStartReply(reply).catch(ignoreFailure),
} satisfies Feature;

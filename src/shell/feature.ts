import { KEY_NAME_HOME_TAB, KEY_NAME_SPLASH } from '../app/constants/routes';
import { appStore } from '../app/store';
import type { Feature } from '../feature';
import { HomeTabs } from './HomeTabs';
import { initAppReducer, setInitAppData } from './initApp';
import { SplashScreenNew } from './SplashScreenNew';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const shell = {
  slices: { initAppData: initAppReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: {
    [KEY_NAME_SPLASH]: { component: () => SplashScreenNew },
    [KEY_NAME_HOME_TAB]: { component: () => HomeTabs, options: { animation: 'fade' } },
  },
  onStartReply: (reply) => void appStore.dispatch(setInitAppData(reply.dataInit)),
} satisfies Feature;

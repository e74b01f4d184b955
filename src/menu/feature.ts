import {
  KEY_NAME_INTRO_PERMISSION,
  KEY_NAME_MENU,
  KEY_NAME_ONBOARDING,
  SHOW_GROUP_MENU,
} from '../app/constants/routes';
import type { Feature } from '../feature';
import { GroupMenuView } from './screens/GroupMenuView';
import { IntroPermissionListScreen } from './screens/IntroPermissionListScreen';
import { MenuScreen } from './screens/MenuScreen';
import { OnBoadingScreen } from './screens/OnBoadingScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const menu = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: {
    [KEY_NAME_ONBOARDING]: { component: () => OnBoadingScreen, options: { animation: 'fade' } },
    [KEY_NAME_INTRO_PERMISSION]: { component: () => IntroPermissionListScreen },
    [SHOW_GROUP_MENU]: { component: () => GroupMenuView },
  },
  tabs: {
    [KEY_NAME_MENU]: { component: () => MenuScreen, label: 'menu', icon: 'menu', order: 100 },
  },
} satisfies Feature;

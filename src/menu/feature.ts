import {
  KEY_NAME_CHANGE_AVATAR,
  KEY_NAME_HOW_TO_USE,
  KEY_NAME_INTRO_PERMISSION,
  KEY_NAME_LANGUAGE,
  KEY_NAME_MENU,
  KEY_NAME_ONBOARDING,
  KEY_NAME_PRIVACY_SCREEN,
  KEY_SELECT_COUNTRY_SCREEN,
  SHOW_GROUP_MENU,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { GroupMenuView } from './screens/GroupMenuView';
import { HowToUseScreen } from './screens/HowToUseScreen';
import { IntroPermissionListScreen } from './screens/IntroPermissionListScreen';
import { Language } from './screens/Language';
import { MenuScreen } from './screens/MenuScreen';
import { OnBoadingScreen } from './screens/OnBoadingScreen';
import { PrivacyScreen } from './screens/PrivacyScreen';
import { ProfileScreen } from './screens/ProfileScreen';
import { SelectCountryScreen } from './screens/SelectCountryScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_NAME_ONBOARDING]: {
    component: () => OnBoadingScreen,
    options: { animation: 'fade' as const },
  },
  [KEY_NAME_INTRO_PERMISSION]: { component: () => IntroPermissionListScreen },
  [KEY_SELECT_COUNTRY_SCREEN]: { component: () => SelectCountryScreen },
  [KEY_NAME_PRIVACY_SCREEN]: { component: () => PrivacyScreen },
  [KEY_NAME_CHANGE_AVATAR]: { component: () => ProfileScreen },
  [KEY_NAME_HOW_TO_USE]: { component: () => HowToUseScreen },
  [KEY_NAME_LANGUAGE]: { component: () => Language },
  [SHOW_GROUP_MENU]: { component: () => GroupMenuView },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {
    [KEY_NAME_MENU]: undefined;
  }
}

export const menu = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
  tabs: {
    [KEY_NAME_MENU]: { component: () => MenuScreen, label: 'menu', icon: 'menu', order: 100 },
  },
} satisfies Feature;

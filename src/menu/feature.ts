import { KEY_NAME_INTRO_PERMISSION, KEY_NAME_ONBOARDING } from '../app/constants/routes';
import type { Feature } from '../feature';
import { IntroPermissionListScreen } from './screens/IntroPermissionListScreen';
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
  },
} satisfies Feature;

import { KEY_LIST_LANDING_PAGE, KEY_NAME_DETAIL_LANDING_PAGE } from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { DetailLandingPage } from './DetailLandingPage';
import { ListLandingPage } from './ListLandingPage';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_NAME_DETAIL_LANDING_PAGE]: { component: () => DetailLandingPage },
  [KEY_LIST_LANDING_PAGE]: { component: () => ListLandingPage },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const landing = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens,
} satisfies Feature;

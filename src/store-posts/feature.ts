import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { ViewAllPostScreen } from './articles/ViewAllPostScreen';
import { ViewPostScreen } from './articles/ViewPostScreen';
import { postReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const storePosts = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { post: postReducer },
  screens: {
    [routes.KEY_VIEW_ALL_POST_STORE]: { component: () => ViewAllPostScreen },
    [routes.KEY_DETAIL_POST_SCREEN]: { component: () => ViewPostScreen },
  },
} satisfies Feature;

import { KEY_CART_SCREEN, KEY_DETAIL_EVENT_STORE } from '../app/constants/routes';
import type { Feature } from '../feature';
import { StoreCartScreen } from './cart/StoreCartScreen';
import { DetailEventStore } from './events/DetailEventStore';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const storeOrders = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  screens: {
    [KEY_CART_SCREEN]: { component: () => StoreCartScreen },
    [KEY_DETAIL_EVENT_STORE]: { component: () => DetailEventStore },
  },
} satisfies Feature;

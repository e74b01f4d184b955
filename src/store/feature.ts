import type { Feature } from '../feature';
import { openStoreLink } from './links';
import { gameWithRewardReducer, storeReducer } from './slices';

export const store = {
  slices: { gameWithReward: gameWithRewardReducer, store: storeReducer },
  onLink: openStoreLink,
} satisfies Feature;

import type { Feature } from '../feature';
import { gameWithRewardReducer, storeReducer } from './slices';

export const store = {
  slices: { gameWithReward: gameWithRewardReducer, store: storeReducer },
} satisfies Feature;

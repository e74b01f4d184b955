import type { Feature } from '../feature';
import { deviceShareReducer, timeLimitReducer } from './slices';

export const sharing = {
  slices: { device: deviceShareReducer, timeLimit: timeLimitReducer },
} satisfies Feature;

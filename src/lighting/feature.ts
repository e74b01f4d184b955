import type { Feature } from '../feature';
import { DledReducer } from './slices';

export const lighting = {
  slices: { dLed: DledReducer },
} satisfies Feature;

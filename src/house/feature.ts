import type { Feature } from '../feature';
import { houseEffects, houseReducer } from './slices/house';

export const house = {
  slices: { house: houseReducer },
  effects: houseEffects,
} satisfies Feature;

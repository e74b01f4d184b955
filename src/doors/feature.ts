import type { Feature } from '../feature';
import { doorReducer, GateRfReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const doors = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { door: doorReducer, gateRf: GateRfReducer },
} satisfies Feature;

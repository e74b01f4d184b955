import type { Feature } from '../feature';
import { sensorFamilies } from './families';
import { CalibRfChildReducer, hsrfReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const sensors = {
  slices: { hsrf: hsrfReducer, calibRfChild: CalibRfChildReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: sensorFamilies,
} satisfies Feature;

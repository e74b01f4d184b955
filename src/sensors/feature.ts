import type { Feature } from '../feature';
import { CalibRfChildReducer, hsrfReducer } from './slices';

export const sensors = {
  slices: { hsrf: hsrfReducer, calibRfChild: CalibRfChildReducer },
} satisfies Feature;

import type { Feature } from '../feature';
import { doorReducer, GateRfReducer } from './slices';

export const doors = {
  slices: { door: doorReducer, gateRf: GateRfReducer },
} satisfies Feature;

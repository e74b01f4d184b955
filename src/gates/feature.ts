import type { Feature } from '../feature';
import { blindReducer, gateReducer } from './slices';

export const gates = {
  slices: { blindState: blindReducer, gate: gateReducer },
} satisfies Feature;

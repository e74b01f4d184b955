import type { Feature } from '../feature';
import { irReducer } from './slices';

export const remotes = {
  slices: { ir: irReducer },
} satisfies Feature;

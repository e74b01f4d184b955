import type { Feature } from '../feature';
import { collectionReducer } from './slices';

export const automation = {
  slices: { collection: collectionReducer },
} satisfies Feature;

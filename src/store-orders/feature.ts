import type { Feature } from '../feature';
import { postReducer } from './slices';

export const storeOrders = {
  slices: { post: postReducer },
} satisfies Feature;

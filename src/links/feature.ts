import type { Feature } from '../feature';
import { linkDeviceReducer } from './slices';

export const links = {
  slices: { link: linkDeviceReducer },
} satisfies Feature;

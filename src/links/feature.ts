import type { Feature } from '../feature';
import { unlinkRemoved } from './removal';
import { linkDeviceReducer } from './slices';

export const links = {
  slices: { link: linkDeviceReducer },
  onDeviceRemove: unlinkRemoved,
} satisfies Feature;

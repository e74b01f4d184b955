import type { Feature } from '../feature';
import { HubLockReducer } from './slices';

export const locks = {
  slices: { hubLock: HubLockReducer },
} satisfies Feature;

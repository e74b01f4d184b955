import type { Feature } from '../feature';
import { FanWifiReducer } from './slices';

export const fans = {
  slices: { fanWifi: FanWifiReducer },
} satisfies Feature;

import type { Feature } from '../feature';
import { alarmReducer } from './slices';

export const alarms = {
  slices: { alarm: alarmReducer },
} satisfies Feature;

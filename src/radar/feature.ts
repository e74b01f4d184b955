import type { Feature } from '../feature';
import { CalibReducer, wcModeReducer } from './slices';

export const radar = {
  slices: { calib: CalibReducer, wcMode: wcModeReducer },
} satisfies Feature;

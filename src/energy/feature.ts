import type { Feature } from '../feature';
import { atmReducer, calibDeviceReducer, elMeterReducer, optimalElectricReducer } from './slices';

export const energy = {
  slices: {
    atm: atmReducer,
    elMeter: elMeterReducer,
    calibDevice: calibDeviceReducer,
    optimalElectric: optimalElectricReducer,
  },
} satisfies Feature;

import type { Feature } from '../feature';
import { checkAndSendNotificationATM } from './monthEnd';
import { atmReducer, calibDeviceReducer, elMeterReducer, optimalElectricReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const energy = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: {
    atm: atmReducer,
    elMeter: elMeterReducer,
    calibDevice: calibDeviceReducer,
    optimalElectric: optimalElectricReducer,
  },
  onHouseLoad: checkAndSendNotificationATM,
} satisfies Feature;

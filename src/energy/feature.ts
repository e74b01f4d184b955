import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { benchReplies, findOnBench } from './bench';
import { energyFamilies } from './families';
import { checkAndSendNotificationATM } from './monthEnd';
import { DetailAtmScreen, ElMeterDetailScreen } from './screens/ElMeterDetailScreen';
import { atmReducer, calibDeviceReducer, elMeterReducer, optimalElectricReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** Breakers and electricity meters, and what the house uses. */
export const energy = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: {
    atm: atmReducer,
    elMeter: elMeterReducer,
    calibDevice: calibDeviceReducer,
    optimalElectric: optimalElectricReducer,
  },
  families: energyFamilies,
  bench: findOnBench,
  deviceReplies: benchReplies,
  screens: {
    [routes.KEY_NAME_DETAIL_ELECTRIC_METER_SCREEN]: { component: () => ElMeterDetailScreen },
    [routes.KEY_NAME_DETAIL_ATM_SCREEN]: { component: () => DetailAtmScreen },
  },
  onHouseLoad: checkAndSendNotificationATM,
} satisfies Feature;

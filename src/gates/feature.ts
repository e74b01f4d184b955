import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { BlindControlScreen } from './blinds/BlindControlScreen';
import { SettingBlindPercentScreen } from './blinds/SettingBlindPercentScreen';
import { gateFamilies } from './families';
import { blindReducer, gateReducer } from './slices';
import { SensorLinkView } from './staff/SensorLinkView';
import { TestGateSensorScreen } from './staff/TestGateSensorScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const gates = {
  slices: { blindState: blindReducer, gate: gateReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: gateFamilies,
  screens: {
    [routes.KEY_NAME_BLIND]: { component: () => BlindControlScreen },
    [routes.KEY_NAME_SETTING_PERCENT_BLIND]: { component: () => SettingBlindPercentScreen },
    [routes.KEY_SENSOR_SELECT_CONNECTION]: { component: () => SensorLinkView },
    [routes.TEST_GATE_SENSOR]: { component: () => TestGateSensorScreen },
  },
} satisfies Feature;

import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { BlindControlScreen } from './blinds/BlindControlScreen';
import { SettingBlindPercentScreen } from './blinds/SettingBlindPercentScreen';
import { gateFamilies } from './families';
import { blindReducer, gateReducer } from './slices';
import { en } from './texts/en';

export const gates = {
  slices: { blindState: blindReducer, gate: gateReducer },
  texts: { en: () => en, vi: () => en },
  families: gateFamilies,
  screens: {
    [routes.KEY_NAME_BLIND]: { component: () => BlindControlScreen },
    [routes.KEY_NAME_SETTING_PERCENT_BLIND]: { component: () => SettingBlindPercentScreen },
  },
} satisfies Feature;

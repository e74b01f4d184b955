import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { ControlRadaWCScreen } from './bathroom/ControlRadaWCScreen';
import { radarFamilies } from './families';
import { MultiLineChartDebugRadaScreen } from './presence/MultiLineChartDebugRadaScreen';
import { RadaEnvironmentSample } from './presence/RadaEnvironmentSample';
import { CalibReducer, wcModeReducer } from './slices';
import { en } from './texts/en';
import { vi } from './texts/vi';

export const radar = {
  slices: { calib: CalibReducer, wcMode: wcModeReducer },
  texts: { en: () => en, vi: () => vi },
  families: radarFamilies,
  screens: {
    [routes.KEY_NAME_MULTIPLE_CHART_DEBUG_RADA_SCREEN]: {
      component: () => MultiLineChartDebugRadaScreen,
    },
    [routes.KEY_RADA_WC_CONTROL_BUTTON]: { component: () => ControlRadaWCScreen },
    [routes.KEY_NAME_RADA_ENVIRONMENT_SAMPLE]: { component: () => RadaEnvironmentSample },
  },
} satisfies Feature;

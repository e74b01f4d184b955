import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { ControlRadaWCScreen } from './bathroom/ControlRadaWCScreen';
import { LinkSensorRadaWcScreen } from './bathroom/LinkSensorRadaWcScreen';
import { bathroomRadars } from './bathroom/linkStore';
import { RemoteRadaWC } from './bathroom/RemoteRadaWC';
import { radarFamilies } from './families';
import { MultiLineChartDebugRadaScreen } from './presence/MultiLineChartDebugRadaScreen';
import { RadaEnvironmentSample } from './presence/RadaEnvironmentSample';
import { CalibRadaWcScreen } from './staff/CalibRadaWcScreen';
import { RadaCalibScreen } from './staff/RadaCalibScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [routes.KEY_NAME_MULTIPLE_CHART_DEBUG_RADA_SCREEN]: {
    component: () => MultiLineChartDebugRadaScreen,
  },
  [routes.KEY_RADA_WC_CONTROL_BUTTON]: { component: () => ControlRadaWCScreen },
  [routes.KEY_NAME_RADA_WC_LINK_SENSOR]: { component: () => LinkSensorRadaWcScreen },
  [routes.KEY_REMOTE_RADA_WC]: { component: () => RemoteRadaWC },
  [routes.KEY_NAME_RADA_CALIB_SCREEN]: { component: () => RadaCalibScreen },
  [routes.KEY_SCREEN_CALIB_RADA_WC]: { component: () => CalibRadaWcScreen },
  [routes.KEY_NAME_RADA_ENVIRONMENT_SAMPLE]: { component: () => RadaEnvironmentSample },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const radar = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: radarFamilies,
  screens,
  linkStores: [bathroomRadars],
} satisfies Feature;

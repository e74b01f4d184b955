import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { EditThiefAlarmView } from './antiTheft/EditThiefAlarmView';
import { ThiefAlarmView } from './antiTheft/ThiefAlarmView';
import { SensorScreen } from './climate/SensorScreen';
import { sensorFamilies } from './families';
import { radioDevices } from './rf/hubStore';
import { RFCenterScreen } from './rf/RFCenterScreen';
import { restoreHub } from './rf/restore';
import { CalibSmokeSensor } from './smoke/CalibSmokeSensor';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [routes.KEY_SENSOR_FISRT_SCREEN]: { component: () => SensorScreen },
  [routes.KEY_NAME_THIEF_ALARM]: { component: () => ThiefAlarmView },
  [routes.KEY_NAME_EDIT_THIEF_ALARM]: { component: () => EditThiefAlarmView },
  [routes.KEY_NAME_RF_CENTER]: { component: () => RFCenterScreen },
  [routes.KEY_CALIB_SMOKE]: { component: () => CalibSmokeSensor },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const sensors = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: sensorFamilies,
  screens,
  linkStores: [radioDevices],
  jobs: [restoreHub],
} satisfies Feature;

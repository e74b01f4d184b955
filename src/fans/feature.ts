import {
  KEY_FAN_WIFI,
  KEY_NAME_NEW_FAN_REMOTE,
  KEY_NAV_FAN_COLLECTION_SCREEN,
  KEY_NAV_FAN_SCREEN,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { fanFamilies } from './families';
import { ControlFanScreen } from './screens/ControlFanScreen';
import { FanCollectionScreen } from './screens/FanCollectionScreen';
import { HomeFanWifiScreen } from './screens/HomeFanWifiScreen';
import { StepConfigChildIrFanOem } from './screens/StepConfigChildIrFanOem';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_FAN_WIFI]: { component: () => HomeFanWifiScreen },
  [KEY_NAME_NEW_FAN_REMOTE]: { component: () => StepConfigChildIrFanOem },
  [KEY_NAV_FAN_SCREEN]: { component: () => ControlFanScreen },
  [KEY_NAV_FAN_COLLECTION_SCREEN]: { component: () => FanCollectionScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const fans = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: fanFamilies,
  screens,
} satisfies Feature;

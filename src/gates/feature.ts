import * as routes from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { BlindControlScreen } from './blinds/BlindControlScreen';
import { SettingBlindPercentScreen } from './blinds/SettingBlindPercentScreen';
import { DetailButtonGate } from './control/DetailButtonGate';
import { GateNewControl } from './control/GateNewControl';
import { GateZovControl } from './control/GateZovControl';
import { gateFamilies } from './families';
import { RouterSettingSetting } from './router/RouterSettingSetting';
import * as pages from './router/settingScreens';
import { gateReducer } from './slices';
import { CalibCurtainScreen } from './staff/CalibCurtainScreen';
import { SensorLinkView } from './staff/SensorLinkView';
import { TestGateSensorScreen } from './staff/TestGateSensorScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [routes.KEY_NAME_BLIND]: { component: () => BlindControlScreen },
  [routes.KEY_NAME_SETTING_PERCENT_BLIND]: { component: () => SettingBlindPercentScreen },
  [routes.KEY_NAME_GATE]: { component: () => GateNewControl },
  [routes.KEY_NAME_GATE_ZOV]: { component: () => GateZovControl },
  [routes.KEY_NAME_GATE_BUTTON]: { component: () => DetailButtonGate },
  [routes.KEY_NAME_GATE_ROUTER_SETTING_SETTING]: { component: () => RouterSettingSetting },
  [routes.KEY_NAME_GATE_ROUTER_SETTING_TIME_ROUTER]: { component: () => pages.SettingTimeRouter },
  [routes.KEY_NAME_GATE_ROUTER_SETTING_POWER_ROUTER]: {
    component: () => pages.SettingPowerRouter,
  },
  [routes.KEY_NAME_GATE_ROUTER_SETTING_CONTROL_ROUTER]: {
    component: () => pages.SettingControlRouter,
  },
  [routes.KEY_NAME_GATE_ROUTER_SETTING_SENSOR_ROUTER]: {
    component: () => pages.SettingSensorRouter,
  },
  [routes.KEY_NAME_GATE_ROUTER_SETTING_LOCK_AND_LED_ROUTER]: {
    component: () => pages.SettingLedAndLockRouter,
  },
  [routes.KEY_NAME_GATE_ROUTER_COUNTER_SETTING_SETTING]: {
    component: () => pages.CounterSettingRouter,
  },
  [routes.KEY_SENSOR_SELECT_CONNECTION]: { component: () => SensorLinkView },
  [routes.TEST_GATE_SENSOR]: { component: () => TestGateSensorScreen },
  [routes.KEY_SCREEN_CALIB_CURTAIN]: { component: () => CalibCurtainScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const gates = {
  slices: { gate: gateReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: gateFamilies,
  screens,
} satisfies Feature;

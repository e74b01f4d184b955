import {
  KEY_NAME_CALIB_SIM_SW,
  KEY_NAME_CALIB_SWITCH_CHECK,
  KEY_NAME_SETTING_COLOR_SWT_LAN,
  KEY_NAME_SETTING_LIGHT_SWT,
  KEY_NAME_WC_MODE,
  KEY_NAME_WC_MODE_DETAIL,
  KEY_SCREEN_CALIB_KESTI_RTC,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { bathroomSensors } from './bathroom/presenceLink';
import { bathroomGatewayReplies } from './bathroom/replies';
import { WcModeDetailScreen } from './bathroom/WcModeDetailScreen';
import { WcModeSetupScreen } from './bathroom/WcModeSetupScreen';
import { switchFamilies } from './families';
import { lightReplies } from './settings/buttonLights';
import { SettingColorSwtScreen } from './settings/SettingColorSwtScreen';
import { SettingLightSwtScreen } from './settings/SettingLightSwtScreen';
import { forgetProtection } from './settings/shock';
import { CalibKestiRTCScreen } from './staff/CalibKestiRTCScreen';
import { CalibSwitchCheckScreen } from './staff/CalibSwitchCheckScreen';
import { CalibSwitchSimScreen } from './staff/CalibSwitchSimScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_NAME_WC_MODE]: { component: () => WcModeSetupScreen },
  [KEY_NAME_WC_MODE_DETAIL]: { component: () => WcModeDetailScreen },
  [KEY_NAME_SETTING_LIGHT_SWT]: { component: () => SettingLightSwtScreen },
  [KEY_NAME_SETTING_COLOR_SWT_LAN]: { component: () => SettingColorSwtScreen },
  [KEY_SCREEN_CALIB_KESTI_RTC]: { component: () => CalibKestiRTCScreen },
  [KEY_NAME_CALIB_SWITCH_CHECK]: { component: () => CalibSwitchCheckScreen },
  [KEY_NAME_CALIB_SIM_SW]: { component: () => CalibSwitchSimScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const switches = {
  families: switchFamilies,
  gatewayReplies: { ...bathroomGatewayReplies, ...lightReplies },
  screens,
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  linkStores: [bathroomSensors],
  effects: { CONNECTION_CLOSED: forgetProtection, DISCONNECT_TCP: forgetProtection },
} satisfies Feature;

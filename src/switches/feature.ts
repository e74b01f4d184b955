import {
  KEY_NAME_SETTING_COLOR_SWT_LAN,
  KEY_NAME_SETTING_LIGHT_SWT,
} from '../app/constants/routes';
import type { RoutesOf } from '../app/navigation/routes';
import type { Feature } from '../feature';
import { switchFamilies } from './families';
import { SettingColorSwtScreen } from './settings/SettingColorSwtScreen';
import { SettingLightSwtScreen } from './settings/SettingLightSwtScreen';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

const screens = {
  [KEY_NAME_SETTING_LIGHT_SWT]: { component: () => SettingLightSwtScreen },
  [KEY_NAME_SETTING_COLOR_SWT_LAN]: { component: () => SettingColorSwtScreen },
};

declare module '../app/navigation/routes' {
  interface Routes extends RoutesOf<typeof screens> {}
}

export const switches = {
  families: switchFamilies,
  screens,
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
} satisfies Feature;

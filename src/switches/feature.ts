import {
  KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS,
  KEY_NAME_SETTING_COLOR_SWT_LAN,
  KEY_NAME_SETTING_LIGHT_SWT,
  KEY_NAME_SMS_CONTROL,
} from '../app/constants/routes';
import type { Feature } from '../feature';
import { switchFamilies } from './families';
import { SettingColorSwtScreen } from './settings/SettingColorSwtScreen';
import { SettingLightSwtScreen } from './settings/SettingLightSwtScreen';
import { ListPhoneControlSms } from './sim/ListPhoneControlSms';
import { SMSControlScreen } from './sim/SMSControlScreen';
import { TestSimReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const switches = {
  slices: { TestSims: TestSimReducer },
  families: switchFamilies,
  screens: {
    [KEY_NAME_SETTING_LIGHT_SWT]: { component: () => SettingLightSwtScreen },
    [KEY_NAME_SETTING_COLOR_SWT_LAN]: { component: () => SettingColorSwtScreen },
    [KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS]: { component: () => ListPhoneControlSms },
    [KEY_NAME_SMS_CONTROL]: { component: () => SMSControlScreen },
  },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
} satisfies Feature;

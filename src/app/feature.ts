import type { Feature } from '../feature';
import { apConfigReducer } from './slices/apConfig';
import { backgroundReducer } from './slices/background';
import { permissionReducer } from './slices/permission';
import { settingEffects, settingReducer } from './slices/setting';
import { themeReducer } from './theme/theme';

/** What the app layer itself brings: the slices that no single feature owns. */
export const app = {
  slices: {
    theme: themeReducer,
    setting: settingReducer,
    background: backgroundReducer,
    apConfig: apConfigReducer,
    permission: permissionReducer,
  },
  effects: settingEffects,
} satisfies Feature;

import type { Feature } from '../feature';
import { followSeason } from './seasonalIcon';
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
  effects: {
    ...settingEffects,
    // The server names the seasons with every start of the home screen.
    ACTION_INIT_APP: ({ data }) => void followSeason(data),
  },
} satisfies Feature;

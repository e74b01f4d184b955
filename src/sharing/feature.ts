import {
  KEY_NAME_MANAGE_HOME,
  KEY_SHARE_DEVICE,
  KEY_SHARE_SCREEN_COMMON,
} from '../app/constants/routes';
import type { Feature } from '../feature';
import { showFavouritesInCar } from './favourites';
import { CustomDeviceShareScreen } from './screens/CustomDeviceShareScreen';
import { ManageShareHouseScreen } from './screens/ManageShareHouseScreen';
import { ShareCommonScreen } from './screens/ShareCommonScreen';
import { deviceShareReducer, timeLimitReducer } from './slices';
import { en } from './texts/en';

export const sharing = {
  slices: { device: deviceShareReducer, timeLimit: timeLimitReducer },
  texts: { en: () => en, vi: () => en },
  screens: {
    [KEY_NAME_MANAGE_HOME]: { component: () => ManageShareHouseScreen },
    [KEY_SHARE_SCREEN_COMMON]: { component: () => ShareCommonScreen },
    [KEY_SHARE_DEVICE]: { component: () => CustomDeviceShareScreen },
  },
  onHouseLoad: () => showFavouritesInCar(),
} satisfies Feature;

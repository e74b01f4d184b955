import { KEY_INFO_DEVICE, KEY_NAME_DETAIL_DOOR_INFO } from '../app/constants/routes';
import type { Feature } from '../feature';
import { EntranceInfoScreen } from './screens/EntranceInfoScreen';
import { InfoDeviceScreen } from './screens/InfoDeviceScreen';
import { en } from './texts/en';

/** The page of each device. What differs from kind to kind comes with its family (`DeviceFamily.info`). */
export const deviceInfo = {
  texts: { en: () => en, vi: () => en },
  screens: {
    [KEY_INFO_DEVICE]: { component: () => InfoDeviceScreen },
    [KEY_NAME_DETAIL_DOOR_INFO]: { component: () => EntranceInfoScreen },
  },
} satisfies Feature;

import { KEY_SCREEN_CALIB_SW } from '../../app/constants/routes';
import type { Feature } from '../../feature';
import { CalibSwScreen } from './CalibSwScreen';

export const station = {
  [KEY_SCREEN_CALIB_SW]: { component: () => CalibSwScreen },
} satisfies Feature['screens'];

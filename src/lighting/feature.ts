import { KEY_DRIVER_LED_CONTROL_SCREEN } from '../app/constants/routes';
import type { Feature } from '../feature';
import { lightFamilies } from './families';
import { DLedControlScreens } from './screens/DLedControlScreens';
import { DledReducer } from './slices';
import { en } from './texts/en';

export const lighting = {
  slices: { dLed: DledReducer },
  texts: { en: () => en, vi: () => en },
  families: lightFamilies,
  screens: {
    [KEY_DRIVER_LED_CONTROL_SCREEN]: { component: () => DLedControlScreens },
  },
} satisfies Feature;

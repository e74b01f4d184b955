import { KEY_NAME_DOOR } from '../app/constants/routes';
import type { Feature } from '../feature';
import { doorFamily } from './families';
import { DoorScreen } from './screens/DoorScreen';
import { doorReducer, GateRfReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const doors = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: [doorFamily],
  screens: { [KEY_NAME_DOOR]: { component: () => DoorScreen } },
  slices: { door: doorReducer, gateRf: GateRfReducer },
} satisfies Feature;

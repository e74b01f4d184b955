import { KEY_NAME_AC, KEY_NAME_IR_HUB, KEY_REQUEST_NEW_REMOTE_AC } from '../app/constants/routes';
import type { Feature } from '../feature';
import { remoteFamilies } from './families';
import { HomeAC } from './screens/HomeAC';
import { IRScreen } from './screens/IRScreen';
import { RequestNewRemoteAcScreen } from './screens/RequestNewRemoteAcScreen';
import { irReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const remotes = {
  slices: { ir: irReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: remoteFamilies,
  screens: {
    [KEY_NAME_IR_HUB]: { component: () => IRScreen },
    [KEY_NAME_AC]: { component: () => HomeAC },
    [KEY_REQUEST_NEW_REMOTE_AC]: { component: () => RequestNewRemoteAcScreen },
  },
} satisfies Feature;

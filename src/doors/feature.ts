import * as routes from '../app/constants/routes';
import type { Feature } from '../feature';
import { doorFamily } from './families';
import { ForgotPasswordDoor } from './password/ForgotPasswordDoor';
import { PasswordDoor } from './password/PasswordDoor';
import { SetupPasswordDoor } from './password/SetupPasswordDoor';
import { DoorScreen } from './screens/DoorScreen';
import { doorReducer, GateRfReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const doors = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: [doorFamily],
  screens: {
    [routes.KEY_NAME_DOOR]: { component: () => DoorScreen },
    [routes.KEY_NAME_PASSWORD_DOOR]: { component: () => PasswordDoor },
    [routes.KEY_NAME_SETUP_PASSWORD_DOOR]: { component: () => SetupPasswordDoor },
    [routes.KEY_NAME_FORGOT_PASSWORD_DOOR]: { component: () => ForgotPasswordDoor },
  },
  slices: { door: doorReducer, gateRf: GateRfReducer },
} satisfies Feature;

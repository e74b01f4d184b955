import { encryptUserId } from '../app/bearerToken';
import { KEY_NAME_LOGIN } from '../app/constants/routes';
import { FlagGlobal } from '../app/flags';
import type { Feature } from '../feature';
import { restoreSavedLogins } from './savedLogins';
import { LoginScreen } from './screens/LoginScreen';
import { restoreSession } from './session';
import { accountEffects, accountReducer } from './slices/account';
import { userEffects, userReducer } from './slices/user';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const account = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { user: userReducer, account: accountReducer },
  effects: { ...userEffects, ...accountEffects },
  screens: {
    [KEY_NAME_LOGIN]: { component: () => LoginScreen, options: { animation: 'fade' } },
  },
  restore: async () => void (await Promise.all([restoreSession(), restoreSavedLogins()])),
  onSignIn: ({ id }) => {
    FlagGlobal.bearerToken = encryptUserId(id);
  },
  onSignOut: () => {
    FlagGlobal.bearerToken = null;
  },
} satisfies Feature;

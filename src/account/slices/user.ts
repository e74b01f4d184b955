import { KEY_CURRENT_USER, KEY_DATA_USER } from '../../app/constants/storageKeys';
import type { UserRecord } from '../../app/records';
import { RESET_USER, slice } from '../../app/slice';
import { removeText } from '../../app/storage';
import type { Effect } from '../../app/store';
import { ownModules } from '../../platform/ownModules';
import { syncStore } from '../../platform/syncStore';

/**
 * The user's record itself, or a record without `token_id` and `id`: nobody is signed in. Marker records
 * say why: `logout` is false after the session ended, true when the account signed in elsewhere.
 */
type UserState = Partial<UserRecord> & { dataUser?: null; logout?: boolean };

declare module '../../app/store' {
  interface RootState {
    user: UserState;
  }
}

const nobody: UserState = { dataUser: null };

export const userReducer = slice<UserState>(nobody, {
  INIT_USER: (_, action: { dataUser?: UserState | null }) => ({ ...action.dataUser }),
});

export const initUser = (dataUser: UserState | null) => ({ type: 'INIT_USER', dataUser });
export const resetUser = () => ({ type: RESET_USER });

/** Mirrors the user for the car, which acts for him with his token. The store that both read is encrypted. */
export function setCurrentUser(user: UserState | null | undefined) {
  syncStore.set(KEY_CURRENT_USER, JSON.stringify(user?.id ? user : {}));
  ownModules.notifyUserDataChanged();
}

export const userEffects: Record<string, Effect> = {
  INIT_USER: (action) => setCurrentUser(action.dataUser),
  [RESET_USER]: () => {
    removeText(KEY_DATA_USER);
    // The car hears of both places in which the user stood.
    ownModules.notifyUserDataChanged();
    setCurrentUser(null);
  },
};

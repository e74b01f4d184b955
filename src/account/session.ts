import { KEY_NAME_HOME_TAB } from '../app/constants/routes';
import { KEY_DATA_USER } from '../app/constants/storageKeys';
import { FlagGlobal } from '../app/flags';
import { signedIn } from '../app/lifecycle';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { UserRecord } from '../app/records';
import { setLoadingBannerOnly } from '../app/slices/notices';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { initUser } from './slices/user';

export const saveUserData = (user: UserRecord) => setLocalStorage(KEY_DATA_USER, user);

const isUser = (record: Partial<UserRecord> | null | undefined): record is UserRecord =>
  !!record?.token_id && !!record.id;

/** The next reader asks the phone's network service anew. */
export function resetNetworkStateGotoHome() {
  FlagGlobal.netInfo = null;
}

/**
 * Signs the phone in with the record that the server gave, and opens the home tabs. A session that is not
 * kept ends with the app.
 */
export async function startSession(user: UserRecord, { isKept = true, form = '' } = {}) {
  if (!isUser(user)) throw translate('has_an_error');
  if (isKept) await saveUserData(user);
  appStore.dispatch(initUser(user));
  appStore.dispatch(setLoadingBannerOnly(true));
  FlagGlobal.justLoggedIn = true;
  resetNetworkStateGotoHome();
  signedIn(user);
  RootNavigator.reset([{ name: KEY_NAME_HOME_TAB, params: { form } }]);
}

export async function restoreSession() {
  const user = await getLocalStorage<UserRecord>(KEY_DATA_USER);
  if (isUser(user)) appStore.dispatch(initUser(user));
}

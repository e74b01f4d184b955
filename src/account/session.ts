import { KEY_NAME_HOME_TAB } from '../app/constants/routes';
import { KEY_DATA_USER } from '../app/constants/storageKeys';
import { FlagGlobal } from '../app/flags';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import { signedIn } from '../app/lifecycle';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { UserRecord } from '../app/records';
import {
  API_ERROR_CODE_ACCOUNT_BLOCK,
  API_ERROR_CODE_LOGIN_SESSION_TIME_OUT,
} from '../app/server/authErrors';
import { currentUser } from '../app/session';
import { setLoadingBannerOnly } from '../app/slices/notices';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { profileOfToken } from './lookups';
import { lastSessionGone } from './signOut';
import { initUser, setCurrentUser } from './slices/user';

/** A full phone remembers nobody, and lets people in all the same. Gives whether it remembers this one. */
const saveUserData = (user: UserRecord): Promise<boolean> =>
  setLocalStorage(KEY_DATA_USER, user).then(
    () => true,
    () => false,
  );

const isUser = (record: Partial<UserRecord> | null | undefined): record is UserRecord =>
  !!record?.token_id && !!record.id;

const SESSION_ENDS = [API_ERROR_CODE_LOGIN_SESSION_TIME_OUT, API_ERROR_CODE_ACCOUNT_BLOCK];

/** The next reader asks the phone's network service anew. */
export function resetNetworkStateGotoHome() {
  FlagGlobal.netInfo = null;
}

/** False for a demo, which ends with the app. */
let isKeptSession = true;
export const isSessionKept = () => isKeptSession;

/**
 * Signs the phone in with the record that the server gave, and opens the home tabs. A session that is not
 * kept ends with the app.
 */
export async function startSession(user: UserRecord, { isKept = true, form = '' } = {}) {
  if (!isUser(user)) throw translate('has_an_error');
  await lastSessionGone();
  isKeptSession = isKept;
  const isRemembered = !isKept || (await saveUserData(user));
  appStore.dispatch(initUser(user));
  appStore.dispatch(setLoadingBannerOnly(true));
  FlagGlobal.justLoggedIn = true;
  resetNetworkStateGotoHome();
  signedIn(user);
  RootNavigator.reset([{ name: KEY_NAME_HOME_TAB, params: { form } }]);
  if (!isRemembered) flashMessageShowWarning(translate('signInNotKept'));
}

/** Takes over what has changed about the signed-in user. */
export function renewUser(user: UserRecord) {
  if (isKeptSession) saveUserData(user);
  appStore.dispatch(initUser(user));
}

// The server changes these with every request.
const comparable = (user: object) => JSON.stringify({ ...user, time_used: '', timeupdate: '' });

/**
 * Fetches the profile of the signed-in user anew, and calls `onSessionEnd` when the server no longer knows
 * the session or has blocked the account. Without an answer all stays as it is.
 */
export async function getProfileUser(_user?: unknown, onSessionEnd?: () => void) {
  const token = currentUser()?.token_id;
  if (!token) return;
  const reply = await profileOfToken(token).catch(() => null);
  // He may have signed out meanwhile, and somebody else in.
  const user = currentUser();
  if (!reply || user?.token_id !== token) return;
  if (!reply.status && SESSION_ENDS.some((code) => equalVal(code, reply.error_code)))
    return onSessionEnd?.();
  if (isUser(reply.data) && comparable(reply.data) !== comparable(user)) renewUser(reply.data);
}

export async function restoreSession() {
  const user = await getLocalStorage<UserRecord>(KEY_DATA_USER);
  if (isUser(user)) appStore.dispatch(initUser(user));
  // A demo has ended with the app: the car no longer acts for it.
  else if (!currentUser()) setCurrentUser(null);
}

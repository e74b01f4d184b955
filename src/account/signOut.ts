import { KEY_NAME_LOGIN } from '../app/constants/routes';
import {
  BANNER_VISIBILITY_KEY,
  KEY_ACTIVE_COLLECTION_SUGGEST,
  KEY_AUTH_LOGIN,
  KEY_DATA_ICON,
  KEY_DATA_SERVER_DOMAIN_ACTIVE,
  KEY_DATA_SERVER_MQTT,
  KEY_DATA_SERVER_MQTT_V2,
  KEY_DATA_SETTING_SHOW_LUNAR_DAY,
  KEY_DATA_SETTING_SHOW_WIFI,
  KEY_DATA_SETTING_STORE,
  KEY_DATA_SHOW_CALENDAR,
  KEY_DATA_TYPE_BIOMETRIC,
  KEY_DATA_USER,
  KEY_HOLD_HINT,
  KEY_LEFT_SHARES,
  KEY_ONBOARDING,
  KEY_PUSH_TO_FORGET,
  KEY_RECEIVED_ELSEWHERE,
  KEY_SAVE_LAST_TIME_SHOW_RATE_APP,
  KEY_SAVE_STATE_LIGHT_DARK_MODE,
  KEY_STORE_ACCOUNT,
  KEY_STORE_THEME,
  KEY_STORE_VIBRATE,
  KEY_UNFINISHED_LOCKS,
  KEY_UNSAVED_DEVICES,
  KEY_WAS_SHOW_PERMISSION_DESCRIPTION,
  LANGUAGE,
} from '../app/constants/storageKeys';
import { forgetFlagsOfUser } from '../app/flags';
import { signedOut } from '../app/lifecycle';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { SET_SHOW_TAB_MULTIPLE_CAMERA } from '../app/slices/setting';
import { forgetAllBut, getLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { matchHeaderPicture } from '../app/theme/mode';
import { within } from '../app/waiting';
import { deleteAvatarCache } from '../components/pictures/avatars';
import { ownModules } from '../platform/ownModules';
import { forgetPushAddress } from './pushAddress';
import { leaveTopics } from './pushTopics';
import { updateProfile } from './requests';
import { resetUser } from './slices/user';

/** What belongs to the phone. All else in the storage is forgotten when its user signs out. */
export const PHONE_KEYS = new Set([
  KEY_STORE_ACCOUNT,
  KEY_AUTH_LOGIN,
  KEY_ONBOARDING,
  KEY_HOLD_HINT,
  KEY_WAS_SHOW_PERMISSION_DESCRIPTION,
  LANGUAGE,
  KEY_STORE_THEME,
  KEY_SAVE_STATE_LIGHT_DARK_MODE,
  KEY_STORE_VIBRATE,
  KEY_DATA_SETTING_SHOW_WIFI,
  KEY_DATA_SETTING_SHOW_LUNAR_DAY,
  KEY_DATA_SETTING_STORE,
  KEY_DATA_SHOW_CALENDAR,
  BANNER_VISIBILITY_KEY,
  KEY_SAVE_LAST_TIME_SHOW_RATE_APP,
  SET_SHOW_TAB_MULTIPLE_CAMERA,
  KEY_ACTIVE_COLLECTION_SUGGEST,
  KEY_DATA_TYPE_BIOMETRIC,
  KEY_DATA_ICON,
  // A new lock that is not saved yet could never be used again without it.
  KEY_UNFINISHED_LOCKS,
  KEY_UNSAVED_DEVICES,
  // A key to his door stays a danger to who was here, and to others whose door he has a key to.
  KEY_LEFT_SHARES,
  KEY_RECEIVED_ELSEWHERE,
  // Nobody else may get the notices of who was here.
  KEY_PUSH_TO_FORGET,
  // how the phone reaches the maker's servers
  KEY_DATA_SERVER_DOMAIN_ACTIVE,
  KEY_DATA_SERVER_MQTT,
  KEY_DATA_SERVER_MQTT_V2,
]);

/** ms; a server that does not answer keeps nobody from signing out */
const LIMIT = 3000;

let leaving: Promise<void> | undefined;

/** A new session begins when nothing of the last one is on its way out any more. */
export const lastSessionGone = async () => leaving;

async function leave() {
  // After a sign-in elsewhere the store no longer knows who was here.
  const user = currentUser() ?? (await getLocalStorage<UserRecord>(KEY_DATA_USER));
  const clearing = signedOut(user);
  // Its name at the broker holds the user's id.
  const connection = appStore.getState().socket.socket;
  const route = RootNavigator.navRef()?.getCurrentRoute() as { name: string } | undefined;
  if (route?.name !== KEY_NAME_LOGIN) RootNavigator.reset([{ name: KEY_NAME_LOGIN }]);
  appStore.dispatch(resetUser());
  connection?.disconnect();
  // The app may be closed while the network is still waited for.
  await forgetAllBut(PHONE_KEYS).catch(() => {});
  await within(clearing, LIMIT, null);
  forgetFlagsOfUser();
  // What was still being written when he left.
  await forgetAllBut(PHONE_KEYS).catch(() => {});
  matchHeaderPicture(appStore.getState().theme.name);
}

/**
 * Signs out: every feature clears what it kept for the user, and the login screen opens. The record is taken
 * from the store, so callers may leave out the first two arguments.
 */
export async function logout(_user?: unknown, _navigation?: unknown, onDone?: () => void) {
  leaving ??= leave().finally(() => {
    leaving = undefined;
  });
  await leaving.catch(() => {});
  onDone?.();
}

async function forgetPushToken({ token_id }: UserRecord) {
  await forgetPushAddress().catch(() => {});
  await updateProfile({ token_fb: '' }, token_id);
}

/** This feature's own part of signing out. */
export async function forgetUser(user: UserRecord | null) {
  ownModules.setWidgetToken('null');
  ownModules.saveToAppGroup('token_id', 'null').catch(() => {});
  ownModules.reloadWidget();
  if (!user?.id || !(user.phone || user.email)) return;
  await Promise.allSettled([
    leaveTopics(user),
    forgetPushToken(user),
    deleteAvatarCache(Number.parseInt(String(user.id), 10)),
  ]);
}

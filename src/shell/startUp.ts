import { restoreSession } from '../account/session';
import {
  KEY_NAME_HOME_TAB,
  KEY_NAME_INTRO_PERMISSION,
  KEY_NAME_LOGIN,
  KEY_NAME_ONBOARDING,
} from '../app/constants/routes';
import { KEY_ONBOARDING, KEY_WAS_SHOW_PERMISSION_DESCRIPTION } from '../app/constants/storageKeys';
import { FlagGlobal } from '../app/flags';
import { restoreAll, signedIn } from '../app/lifecycle';
import { currentUser } from '../app/session';
import { getText } from '../app/storage';
import { appStore } from '../app/store';
import { within } from '../app/waiting';
import { connectSocket } from '../device/mqtt/connection';
import { setOfflineStateAllDevices } from '../device/mqtt/send';
import { mqtt } from '../platform/mqtt';
import { network } from '../platform/network';
import { orientation } from '../platform/orientation';
import { ownModules } from '../platform/ownModules';
import { phoneInfo } from '../platform/phoneInfo';

/** ms; a service of the phone that does not answer must not hold the first screen back */
const LIMIT = 3000;

/** The first screen: what has to be seen once comes first, then the login, then the house. */
async function firstRoute() {
  if ((await getText(KEY_ONBOARDING)) !== 'true') return KEY_NAME_ONBOARDING;
  if (!(await getText(KEY_WAS_SHOW_PERMISSION_DESCRIPTION))) return KEY_NAME_INTRO_PERMISSION;
  return currentUser() ? KEY_NAME_HOME_TAB : KEY_NAME_LOGIN;
}

/**
 * Brings back all that was saved and tells which screen comes first. The cached house is in the store
 * before any answer of the server can be, so that an old state never replaces a newer one.
 */
export async function startUp() {
  mqtt.load();
  FlagGlobal.isSamsung = phoneInfo.manufacturer.toLowerCase() === 'samsung';
  FlagGlobal.firstOpenApp = false;
  orientation.lockPortrait().catch(() => {});
  ownModules
    .isX86Device()
    .then((isX86) => {
      FlagGlobal.isX86Device = isX86;
    })
    .catch(() => {});

  const restored = restoreAll();
  const [net] = await Promise.all([
    within(network.state(), LIMIT, null),
    within(restored, LIMIT, null),
  ]);
  if (net) FlagGlobal.netInfo = net;

  // A large house may take longer to come back; who is signed in must be known by now.
  if (!currentUser()) await restoreSession();
  const user = currentUser();
  if (user) signedIn(user);
  // The broker answers while the first screen is being drawn.
  if (user && net?.isConnected) appStore.dispatch(connectSocket('start'));
  if (!net?.isConnected) restored.then(() => appStore.dispatch(setOfflineStateAllDevices()));
  return firstRoute();
}

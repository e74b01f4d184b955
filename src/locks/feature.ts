import * as routes from '../app/constants/routes';
import { KEY_DATA_USER_RIVOLOCK } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import { currentUser } from '../app/session';
import type { LockCloudLogin } from '../app/slices/setting';
import { getLocalStorage } from '../app/storage';
import type { Feature } from '../feature';
import { CredentialsScreen, SlockPswFunPasswordOnlyOne } from './credentials/CredentialScreens';
import { SlockAddFuntionScreen } from './credentials/SlockAddFuntionScreen';
import { SlockDetailPswScreen } from './credentials/SlockDetailPswScreen';
import { lockFamilies } from './families';
import { AddHubToLockScreen } from './hub/AddHubToLockScreen';
import { AddLockToHubScreen } from './hub/AddLockToHubScreen';
import { HubLockCenterScreen } from './hub/HubLockCenterScreen';
import { HubLockManagerScreen } from './hub/HubLockManagerScreen';
import { noteSilentHubs } from './hub/replies';
import { HubLockReducer } from './slices';
import { PassageModeSlockScreen } from './slock/PassageModeSlockScreen';
import { RequestUnlockRemoteSlockScreen } from './slock/RequestUnlockRemoteSlockScreen';
import { SmartLock } from './slock/SmartLock';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';
import { SmartLockTTlock } from './ttlock/SmartLockTTlock';
import { TTlockAPIs_ } from './ttlock/TTlockAPIs';

export const locks = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { hubLock: HubLockReducer },
  families: lockFamilies,
  screens: {
    [routes.KEY_NAME_NAV_SMART_LOCK_SCREEN]: { component: () => SmartLock },
    [routes.KEY_NAME_NAV_SMART_RIVOLOCK_SCREEN]: { component: () => SmartLockTTlock },
    [routes.KEY_NAME_REQUEST_UNLOCK_REMOTE_SLOCK_SCREEN]: {
      component: () => RequestUnlockRemoteSlockScreen,
    },
    [routes.KEY_SLOCK_CREDENTIALS_SCREEN]: { component: () => CredentialsScreen },
    [routes.KEY_SLOCK_ONE_TIME_SCREEN]: { component: () => SlockPswFunPasswordOnlyOne },
    [routes.KEY_ADD_SLOCK_FUNCTION_SCREEN]: { component: () => SlockAddFuntionScreen },
    [routes.KEY_SLOCK_DETAIL_PSW_SCREEN]: { component: () => SlockDetailPswScreen },
    [routes.KEY_SLOCK_PASSAGE_MODE_SCREEN]: { component: () => PassageModeSlockScreen },
    [routes.KEY_HUB_LOCK_CENTER_SCREEN]: { component: () => HubLockCenterScreen },
    [routes.KEY_HUB_LOCK_MANAGER_SCREEN]: { component: () => HubLockManagerScreen },
    [routes.KEY_ADD_LOCK_TO_HUB_SCREEN]: { component: () => AddLockToHubScreen },
    [routes.KEY_HUB_OF_LOCK_SCREEN]: { component: () => AddHubToLockScreen },
  },
  effects: {
    ACTION_SET_DATA_LOGIN_RIVOLOCK: ({ dataLoginTtlock }) => TTlockAPIs_.restore(dataLoginTtlock),
    UPDATE_DEVICE: ({ device }) => noteSilentHubs([device]),
    UPDATE_DEVICES: ({ devices }) => noteSilentHubs(devices),
  },
  // Who has locks of the lock platform has an account at its cloud.
  onSignIn: async (user) => {
    if (!equalVal(user.isHasTTlock, 1)) return;
    const login = await getLocalStorage<LockCloudLogin>(KEY_DATA_USER_RIVOLOCK);
    // He may have signed out meanwhile.
    if (!equalVal(currentUser()?.id, user.id)) return;
    if (login) TTlockAPIs_.restore(login);
    else await TTlockAPIs_.refreshTokens();
  },
  onSignOut: () => TTlockAPIs_.restore(null),
} satisfies Feature;

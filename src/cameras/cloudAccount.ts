import { updateHasRegisterAccountVizo, updateProfile } from '../account/requests';
import { renewUser } from '../account/session';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { hasCameraSdk } from '../device/cameraInfo';
import { cameraSdk } from '../platform/cameraSdk';
import { CameraFailure } from '../platform/cameraSdk/types';
import {
  addVizoCameraToServerWrex,
  DEV_EXIST,
  getListDeviceByVizoShare,
  loginOf,
  registerVizoAccount,
  removeDeviceVizoCameraToServerWrex,
} from './cloud';
import { askCloudCameras } from './state';

/** Makes sure that the user has an account at the camera cloud, and notes that he has. */
export async function haveAccount(): Promise<UserRecord> {
  const user = currentUser() as UserRecord;
  if (equalVal(user.isHasCamera2v, 1)) return user;
  await registerVizoAccount(user);
  const marked = { ...user, isHasCamera2v: '1' };
  renewUser(marked);
  // The server learns it the next time when it does not now.
  updateHasRegisterAccountVizo(user.token_id).catch(() => {});
  return marked;
}

/** Puts a camera into the user's account; gives what the cloud keeps of it. */
export async function addToAccount(user: UserRecord, serial: string) {
  try {
    return await addVizoCameraToServerWrex(user, serial);
  } catch (error) {
    if (error !== DEV_EXIST) throw error;
    // An older entry of the same camera stands in the way.
    await removeDeviceVizoCameraToServerWrex(user, serial);
    return addVizoCameraToServerWrex(user, serial);
  }
}

let isSigningIn = false;
let isSignedIn = false;

/** Signs the phone's camera SDK in, once for each session of the user. */
export async function signInToCameras(cameras: readonly DeviceRecord[]) {
  const user = currentUser();
  if (!user || !equalVal(user.isHasCamera2v, 1) || !hasCameraSdk()) return;
  if (isSignedIn || isSigningIn) return;
  isSigningIn = true;
  const { uname: name, upass: password } = loginOf(user);
  try {
    await cameraSdk.ask('signIn', { name, password });
    // He may have signed out meanwhile.
    if (!equalVal(currentUser()?.id, user.id)) return;
    isSignedIn = true;
    await takeSharedCameras(user);
    await askCloudCameras(cameras);
  } catch (error) {
    const isUnknown = error instanceof CameraFailure && error.reason === 'password';
    if (!isUnknown || !equalVal(currentUser()?.id, user.id)) return;
    // He has no account there after all: the next camera makes him one.
    renewUser({ ...user, isHasCamera2v: '0' });
    updateProfile({ isHasCamera2v: '0' }, user.token_id).catch(() => {});
  } finally {
    isSigningIn = false;
  }
}

/** The SDK finds the user's own cameras by itself; those of others it has to be given. */
async function takeSharedCameras(user: UserRecord) {
  const offers = await getListDeviceByVizoShare(user).catch(() => []);
  await Promise.allSettled(
    offers.map(async (offer) => {
      const token = offer.deviceToken?.AdminToken;
      if (token) await cameraSdk.ask('addShared', { entry: JSON.stringify(offer), token });
    }),
  );
}

export async function signOutOfCameras() {
  isSignedIn = false;
  await cameraSdk.ask('signOut', {});
}

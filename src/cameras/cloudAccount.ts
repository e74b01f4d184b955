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
import { askCloudCameras, forgetCloudCameras } from './state';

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

/** What is needed before a new camera is looked for: an account, and the phone's SDK in it. */
export async function openAccount() {
  await haveAccount();
  // Whether that works shows soon enough: the search does not wait for it.
  void signInToCameras([]);
}

/** ms that the SDK takes to take in a camera of somebody else */
const TAKES_IN = 3000;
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
    const hasShared = await takeSharedCameras(user);
    await askCloudCameras(cameras);
    if (hasShared) setTimeout(() => isSignedIn && askCloudCameras(cameras), TAKES_IN);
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
async function takeSharedCameras(user: UserRecord): Promise<boolean> {
  const offers = await getListDeviceByVizoShare(user).catch(() => []);
  const taken = offers.flatMap((offer) => {
    const token = offer.deviceToken?.AdminToken;
    return token ? [cameraSdk.ask('addShared', { entry: JSON.stringify(offer), token })] : [];
  });
  await Promise.allSettled(taken);
  return taken.length > 0;
}

export async function signOutOfCameras() {
  isSignedIn = false;
  forgetCloudCameras();
  await cameraSdk.ask('signOut', {});
}

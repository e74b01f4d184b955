import { updateHasRegisterAccountVizo, updateProfile } from '../account/requests';
import { renewUser } from '../account/session';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { hasCameraSdk } from '../device/cameraInfo';
import { isOwenDevice } from '../device/rights';
import { cameraSdk } from '../platform/cameraSdk';
import { CameraFailure } from '../platform/cameraSdk/types';
import {
  acceptShare,
  addVizoCameraToServerWrex,
  getListDeviceByVizoShare,
  isKnownCamera,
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
  // He may have signed out meanwhile.
  if (!equalVal(currentUser()?.id, user.id)) throw translate('tokenSessionTimeOut');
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
    if (!isKnownCamera(error)) throw error;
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
/** ids of the shares that were accepted, or that the SDK has taken in, in this session */
const accepted = new Set<string>();
const takenIn = new Set<string>();

/**
 * Signs the phone's camera SDK in, once for each session of the user, and gives it the cameras of others. Their shares
 * are looked at each time: they begin anew whenever the owner has ended that of somebody else.
 */
export async function signInToCameras(cameras: readonly DeviceRecord[]) {
  if (!currentUser() || !hasCameraSdk() || isSigningIn) return;
  const others = cameras.filter((one) => !isOwenDevice(one)).map(({ root_id }) => root_id);
  const isKnown = equalVal(currentUser()?.isHasCamera2v, 1);
  if (others.length === 0 && (isSignedIn || !isKnown)) return;
  isSigningIn = true;
  try {
    // The cameras of a shared house may be his first.
    await showCameras(await haveAccount(), others, cameras);
  } catch {
    // The next time, then.
  } finally {
    isSigningIn = false;
  }
}

async function showCameras(
  user: UserRecord,
  others: readonly string[],
  cameras: readonly DeviceRecord[],
) {
  const { uname: name, upass: password } = loginOf(user);
  const isFirst = !isSignedIn;
  try {
    if (isFirst) await cameraSdk.ask('signIn', { name, password });
    // He may have signed out meanwhile.
    if (!equalVal(currentUser()?.id, user.id)) return;
    isSignedIn = true;
    const hasNew = await takeSharedCameras(user, others);
    if (isFirst || hasNew) await askCloudCameras(cameras);
    if (hasNew) setTimeout(() => isSignedIn && askCloudCameras(cameras), TAKES_IN);
  } catch (error) {
    const isUnknown = error instanceof CameraFailure && error.reason === 'password';
    if (!isUnknown || !equalVal(currentUser()?.id, user.id)) return;
    // He has no account there after all: the next camera makes him one.
    renewUser({ ...user, isHasCamera2v: '0' });
    updateProfile({ isHasCamera2v: '0' }, user.token_id).catch(() => {});
  }
}

/** Accepts what the cloud offers of these cameras; gives all that others share with him. */
export async function acceptOffers(user: UserRecord, serials: readonly string[]) {
  const load = () => getListDeviceByVizoShare(user).catch(() => []);
  const offers = await load();
  const fresh = offers.filter(({ uuid, id }) => serials.includes(uuid) && !accepted.has(`${id}`));
  if (fresh.length === 0) return offers;
  await Promise.allSettled(
    fresh.map(async ({ id }) => {
      await acceptShare(user, id);
      accepted.add(`${id}`);
    }),
  );
  return load();
}

/**
 * The SDK finds the user's own cameras by itself; those of others it has to be given. He has accepted these or their
 * house. True when there was a new one.
 */
async function takeSharedCameras(user: UserRecord, serials: readonly string[]): Promise<boolean> {
  const offers = await acceptOffers(user, serials);
  const taken = offers.flatMap((offer) => {
    const token = offer.deviceToken?.AdminToken;
    if (!token || takenIn.has(`${offer.id}`)) return [];
    const entry = JSON.stringify(offer);
    return [cameraSdk.ask('addShared', { entry, token }).then(() => takenIn.add(`${offer.id}`))];
  });
  await Promise.allSettled(taken);
  return taken.length > 0;
}

export async function signOutOfCameras() {
  isSignedIn = false;
  forgetCloudCameras();
  accepted.clear();
  takenIn.clear();
  await cameraSdk.ask('signOut', {});
}

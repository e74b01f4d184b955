import { getUsernameVizoCamera } from '../app/cloudNames';
import { ROOT_TYPE_CAMERA_2V } from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import type { UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import type { DeviceRemoval, DeviceSharing } from '../device/family';
import { cameraSdk } from '../platform/cameraSdk';
import { push } from '../platform/push';
import {
  cancelShareVizoCamera,
  getListDeviceFromServerWrex,
  registerVizoAccount,
  removeDeviceVizoCameraToServerWrex,
  shareVizoCamera,
  userVizoSearch,
} from './cloud';
import { acceptOffers, addToAccount, haveAccount, signInToCameras } from './cloudAccount';
import { getCameraByDevice, keyOf } from './info';
import { getArrDeviceOfUserServerVizo } from './register';
import { noteCameraAccount } from './requests';

const signedIn = () => currentUser() as UserRecord;

/** The person's account at the camera cloud; it is made when he has none. */
async function accountOf(person: UserRecord) {
  const find = async () => (await userVizoSearch(signedIn(), getUsernameVizoCamera(person)))[0];
  const known = await find();
  if (known) return known;
  await registerVizoAccount(person);
  const made = await find();
  if (!made) throw translate('camera.noCloudAccount');
  // His app signs in there once it knows of the account.
  await noteCameraAccount(person).catch(() => {});
  return made;
}

/** Cameras are watched through their maker's cloud, which has to know who may. */
export const cameraSharing: DeviceSharing = {
  async grant(camera, person) {
    const { id } = await accountOf(person);
    await shareVizoCamera(signedIn(), camera.root_id, id);
  },
  // The cloud ends the shares of a camera only all at once.
  async withdraw({ root_id }, _, others) {
    const accounts = await Promise.all((await others()).map(accountOf));
    await cancelShareVizoCamera(signedIn(), root_id);
    for (const { id } of accounts) await shareVizoCamera(signedIn(), root_id, id);
  },
  async accept(camera) {
    const user = await haveAccount();
    await acceptOffers(user, [camera.root_id]);
    await addToAccount(user, camera.root_id);
    // With his first camera he is not signed in yet.
    await signInToCameras([camera]);
  },
  async held() {
    const user = signedIn();
    if (!equalVal(user.isHasCamera2v, 1)) return [];
    const cameras = await getListDeviceFromServerWrex(user);
    if (cameras.length === 0) return [];
    const own = await getArrDeviceOfUserServerVizo(user);
    return cameras
      .filter((serial) => !own.includes(serial))
      .map((root_id) => ({ root_id, root_type: ROOT_TYPE_CAMERA_2V }));
  },
};

/** Who no longer has a camera has no use for it in his account. */
export const cameraRemoval: DeviceRemoval = {
  async release(camera, { isOwner, isCameraCloud }) {
    const user = signedIn();
    if (!isCameraCloud || !equalVal(user.isHasCamera2v, 1)) return;
    const { root_id } = camera;
    const leave = () => removeDeviceVizoCameraToServerWrex(user, root_id);
    if (!isOwner) return void (await leave());
    const reset = async () => {
      await leave();
      await cameraSdk.ask('reset', keyOf(getCameraByDevice(camera) ?? {}));
    };
    // A cloud that does not answer keeps no owner from removing his camera.
    await Promise.allSettled([reset(), cancelShareVizoCamera(user, root_id)]);
  },
  // Its pushes come on a topic with its serial number.
  afterwards: ({ root_id }) => void push.unsubscribe(root_id).catch(() => {}),
};

import { updateHasRegisterAccountVizo } from '../account/requests';
import { saveUserData } from '../account/session';
import { updateUser } from '../account/slices/user';
import { getUsernameVizoCamera } from '../app/cloudNames';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import type { DeviceRemoval, DeviceSharing } from '../device/family';
import {
  acceptShare,
  addVizoCameraToServerWrex,
  cancelShareVizoCamera,
  DEV_EXIST,
  getListDeviceByVizoShare,
  registerVizoAccount,
  removeDeviceVizoCameraToServerWrex,
  shareVizoCamera,
  userVizoSearch,
} from './cloud';

const signedIn = () => currentUser() as UserRecord;

/** The person's account at the camera cloud; it is made when he has none. */
async function accountOf(person: UserRecord) {
  const find = async () => (await userVizoSearch(signedIn(), getUsernameVizoCamera(person)))[0];
  const known = await find();
  if (known) return known;
  await registerVizoAccount(person);
  const made = await find();
  if (!made) throw translate('camera.noCloudAccount');
  return made;
}

/** Makes sure that the user himself has an account there, and notes that he has. */
async function haveAccount(): Promise<UserRecord> {
  const user = signedIn();
  if (equalVal(user.isHasCamera2v, 1)) return user;
  await registerVizoAccount(user);
  const marked = { ...user, isHasCamera2v: '1' };
  appStore.dispatch(updateUser(marked));
  saveUserData(marked);
  // The server learns it the next time when it does not now.
  updateHasRegisterAccountVizo(user.token_id).catch(() => {});
  return marked;
}

async function addToAccount(user: UserRecord, { root_id }: DeviceRecord) {
  try {
    await addVizoCameraToServerWrex(user, root_id);
  } catch (error) {
    if (error !== DEV_EXIST) throw error;
    // An older entry of the same camera stands in the way.
    await removeDeviceVizoCameraToServerWrex(user, root_id);
    await addVizoCameraToServerWrex(user, root_id);
  }
}

/** Cameras are watched through their maker's cloud, which has to know who may. */
export const cameraSharing: DeviceSharing = {
  async grant(camera, person) {
    const { id } = await accountOf(person);
    await shareVizoCamera(signedIn(), camera.root_id, id);
  },
  withdraw: async (camera) => void (await cancelShareVizoCamera(signedIn(), camera.root_id)),
  async accept(camera) {
    const user = await haveAccount();
    const offers = await getListDeviceByVizoShare(user).catch(() => []);
    for (const { uuid, id } of offers) if (uuid === camera.root_id) await acceptShare(user, id);
    await addToAccount(user, camera);
  },
};

/** Who no longer has a camera has no use for it in his account; a cloud that does not answer stops nobody. */
export const cameraRemoval: DeviceRemoval = {
  async release({ root_id }, { isOwner, isCameraCloud }) {
    const user = signedIn();
    if (!isCameraCloud || !equalVal(user.isHasCamera2v, 1)) return;
    await Promise.allSettled([
      removeDeviceVizoCameraToServerWrex(user, root_id),
      isOwner && cancelShareVizoCamera(user, root_id),
    ]);
  },
};

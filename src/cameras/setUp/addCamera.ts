import { ROOT_TYPE_CAMERA_2V } from '../../app/constants/kinds';
import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { errorText } from '../../app/flash';
import type { DeviceRecord, UserRecord } from '../../app/records';
import { Unheard } from '../../app/server/exchange';
import { currentHouse, currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { showConfigError } from '../../device/helpers/configErrors';
import { fetchListRoom } from '../../device/loading';
import { addDeviceRootWithData } from '../../device/requests';
import { getTopicPubByTopicSub, getTopicSub } from '../../device/topics';
import { SAVE } from '../../onboarding/common/steps';
import type { RunControl } from '../../onboarding/common/useRun';
import type { CameraSdkDevice } from '../../platform/cameraSdk/types';
import { addToAccount, haveAccount } from '../cloudAccount';
import { getErrorVizoText, UNKNOWN_CAMERA } from '../errors';
import type { CameraInfo } from '../info';
import { addDeviceToServerVizo, registerDeviceVN } from '../register';

interface NewCamera extends CameraSdkDevice {
  /** that it has taken during its set-up; none while it has none */
  password?: string;
  /** Staff make it known to the maker's register first, and do not use it themselves. */
  isRegister?: boolean;
}

/** Puts a camera into the user's care at the maker's register and in the camera cloud; gives what that knows of it. */
async function enrol({ devSn, isRegister }: NewCamera) {
  const user = await haveAccount();
  if (isRegister) await registerDeviceVN(devSn);
  await addDeviceToServerVizo(user, devSn, !isRegister);
  return addToAccount(user, devSn);
}

/** Puts it into the house. */
async function save(camera: NewCamera, known: unknown): Promise<DeviceRecord[]> {
  const { devSn, devTypeRN, password = '' } = camera;
  const user = currentUser() as UserRecord;
  const camera_info: CameraInfo = {
    ...(known as object),
    ...{ uuid: devSn, password, type: ROOT_TYPE_CAMERA_2V },
  };
  const topicsub = getTopicSub(user.id, devSn);
  const { data } = await addDeviceRootWithData({
    token_id: user.token_id,
    name: 'Vizo',
    type: ROOT_TYPE_CAMERA_2V,
    home_id: currentHouse()?.id ?? '',
    topicsub,
    topicpub: getTopicPubByTopicSub(topicsub),
    root_id: devSn,
    data_extra: JSON.stringify({
      camera_info: { ...camera_info, devType: Number.parseInt(String(devTypeRN), 10) },
    }),
  });
  return data;
}

/** The second half of every way in which a camera of the maker's cloud is added. What fails can be tried again. */
export async function addCamera(camera: NewCamera, run: RunControl): Promise<void> {
  const again = () => addCamera(camera, run);
  run.reach(SAVE);
  let isEnrolled = false;
  try {
    const known = await enrol(camera);
    isEnrolled = true;
    const records = await save(camera, known);
    appStore.dispatch(fetchListRoom('new camera'));
    run.complete(records);
  } catch (error) {
    const code = errorText(error);
    run.fail(getErrorVizoText(code), again);
    // A server that gives no answer has refused nothing.
    if (code === UNKNOWN_CAMERA || (isEnrolled && !(error instanceof Unheard))) {
      const message = isEnrolled ? translate('config.refused') : getErrorVizoText(code);
      showConfigError({ code, message, id: camera.devSn }, TYPE_QR_GENERATE_MESH, again);
    }
  }
}

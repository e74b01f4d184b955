import { ROOT_TYPE_CAMERA_2V } from '../../app/constants/kinds';
import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { errorText, messageOf } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { currentHouse } from '../../app/session';
import { settings } from '../../app/settings';
import { appStore } from '../../app/store';
import { showConfigError } from '../../device/helpers/configErrors';
import { fetchListRoom } from '../../device/loading';
import { addDeviceRootWithData } from '../../device/requests';
import { getTopicPubByTopicSub, getTopicSub } from '../../device/topics';
import { SAVE } from '../../onboarding/common/steps';
import type { RunControl } from '../../onboarding/common/useRun';
import type { CameraSdkDevice } from '../../platform/cameraSdk/types';
import { loginOf } from '../cloud';
import { addToAccount, haveAccount } from '../cloudAccount';
import { getErrorVizoText } from '../errors';
import type { CameraInfo } from '../info';

const register = (path: string, fields: Record<string, string | number>) =>
  RequestClient.post(`${settings.services.cameraServer}${path}`, fields);

/** How the maker's register of cameras says that it has never heard of one. */
const UNKNOWN = 'Thiết bị không tồn tại trên hệ thống';

interface NewCamera extends CameraSdkDevice {
  /** that it has taken during its set-up; none while it has none */
  password?: string;
  /** Staff make it known to the maker's register first, and do not use it themselves. */
  isRegister?: boolean;
}

/** Puts a camera into the user's care: at the maker's register, in the camera cloud, in the house. */
async function add(camera: NewCamera): Promise<DeviceRecord[]> {
  const { devSn, devTypeRN, password = '', isRegister } = camera;
  const user = await haveAccount();
  if (isRegister) await register('Device/add', { serial: devSn });
  const { uname: user_id, upass: pass } = loginOf(user);
  await register('UserDevice/add', { user_id, pass, serial: devSn, is_active: isRegister ? 0 : 1 });
  const known = await addToAccount(user, devSn);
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
  try {
    const records = await add(camera);
    appStore.dispatch(fetchListRoom('new camera'));
    run.complete(records);
  } catch (error) {
    const code = messageOf(error);
    const message = getErrorVizoText(errorText(error));
    run.fail(message, again);
    if (code === UNKNOWN)
      showConfigError({ code, message, id: camera.devSn }, TYPE_QR_GENERATE_MESH, again);
  }
}

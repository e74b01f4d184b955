import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { hasCameraSdk } from '../device/cameraInfo';
import { checkOnline, DeviceStatus } from '../device/DeviceStatus';
import { hasAnsweredRound } from '../device/info';
import { getDeviceById, getDeviceListByRootID } from '../device/lookup';
import { updateDevices } from '../device/slices/room';
import { cameraSdk } from '../platform/cameraSdk';
import { ApisVizo, loginOf, postWrexApi } from './cloud';
import { isCloudCamera } from './info';
import { apiGetStateCameraBatch, type CameraState } from './requests';

const FULL = 4;

/** Brings into the records which cameras are there. */
function show(cameras: readonly [DeviceRecord, isOnline: boolean][]) {
  const changed = cameras.filter(([camera, isOnline]) => {
    hasAnsweredRound(camera);
    return isOnline !== checkOnline(camera) || !camera.status;
  });
  for (const [camera, isOnline] of changed)
    Object.assign(camera, {
      status: isOnline ? DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP : DeviceStatus.DEVICE_OFFLINE,
      ...(isOnline ? { streng: FULL, strength: FULL } : { streng: 0, strength: 0 }),
      value: isOnline
        ? DeviceStatus.DEVICE_SWITCH_TURN_VALUE_ON
        : DeviceStatus.DEVICE_SWITCH_TURN_VALUE_OFF,
    });
  if (changed.length > 0) appStore.dispatch(updateDevices(changed.map(([camera]) => camera)));
}

// Cameras of other makers: the server asks them.

const GET_STATE = 1;
const STATE = 2;

/** Takes what a camera has said, or the server of it. */
export function HandlerResponseCamera(camera: DeviceRecord, told: CameraState) {
  const code = told[camera.root_type];
  if (code === GET_STATE || code === STATE) show([[camera, told.state === 1]]);
}

/** Asks for cameras of other makers. Who cannot be asked is shown as offline, as any silent device. */
export async function getSatesCameraBatch(cameras: readonly DeviceRecord[]) {
  if (cameras.length === 0) return;
  const reply = await apiGetStateCameraBatch(cameras).catch(() => null);
  for (const told of reply?.data ?? []) {
    const camera = getDeviceById(told.id);
    if (camera) HandlerResponseCamera(camera, told);
  }
}

// Cameras of the maker's cloud

interface CloudState {
  uuid: string;
  isOnline: boolean;
}
const cloudCamera = (uuid: string) => getDeviceListByRootID(uuid).filter(isCloudCamera);
const showCloud = (states: readonly CloudState[]) =>
  show(
    states.flatMap((state) =>
      cloudCamera(state.uuid).map((one) => [one, state.isOnline] as [DeviceRecord, boolean]),
    ),
  );

/** Whether it sends pictures says more than whatever was known of it. */
export const showCamera = (uuid: string, isOnline: boolean) => showCloud([{ uuid, isOnline }]);

/** Right after the sign-in the SDK does not reach cameras that are there: those go on being waited for. */
const isCertain = ({ uuid, isOnline }: CloudState) =>
  isOnline || !cloudCamera(uuid).some(checkOnline);

let endFollowing = () => {};
/** Cameras answer one by one, some after long: they are listened to until the person signs out. */
function followSdk() {
  endFollowing();
  endFollowing = cameraSdk.begin(
    'followStates',
    {},
    {
      news: (states) => showCloud(states.filter(isCertain)),
      // Who is not heard counts as silent, as any device.
      fail: () => {},
    },
  );
}
export const forgetCloudCameras = () => endFollowing();

/** Asks the camera cloud itself. */
async function statesOfCloud(cameras: readonly DeviceRecord[]): Promise<CloudState[]> {
  const user = currentUser();
  if (!user) return [];
  const states = await postWrexApi<{ uuid: string; status: string }[] | null>(
    { uuids: cameras.map(({ root_id }) => root_id).join(';'), ...loginOf(user) },
    ApisVizo.devstatus,
  );
  return (states ?? []).map(({ uuid, status }) => ({ uuid, isOnline: status === '1' }));
}

export async function askCloudCameras(cameras: readonly DeviceRecord[]) {
  if (hasCameraSdk()) return followSdk();
  showCloud(await statesOfCloud(cameras).catch(() => []));
}

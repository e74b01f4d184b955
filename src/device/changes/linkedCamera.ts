import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { change } from '../../app/server/change';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import type { LinkedCamera } from '../family/family';
import { extraOf } from '../records/extraOf';
import { changeDevice } from './changeDevice';
import { inDevice } from './inDevice';

/** What a room or a device stores about its camera. */
const linkTo = (camera: DeviceRecord): LinkedCamera => ({
  ...extraOf(camera).camera_info,
  id: camera.id,
  type: camera.root_type,
});

/** For `change`: links a room or a device to a camera. The server copies the camera's current login itself. */
export const withCamera =
  (camera: DeviceRecord) =>
  ({ camera_info: known }: Pick<DeviceRecord, 'camera_info'>) => ({
    camera_info: equalVal(known?.id, camera.id) ? known : linkTo(camera),
  });

/** For `change`: the newest choice of the camera that a device or a room shows wins. */
export const cameraOf = (place: 'device' | 'room', id: Id) => `camera of ${place} ${id}`;

/** Shows a camera on the page of a door, gate or lock. */
export async function linkCamera(device: DeviceRecord, camera: DeviceRecord) {
  await change({
    of: cameraOf('device', device.id),
    url: ApiUrlTable.urlAddCameraToDevice(),
    fields: { device_id: device.id, camera_id: camera.id },
    affects: [inDevice(device.id, withCamera(camera))],
  });
  appStore.dispatch(changeDevice(device, { isShowCamera: true }));
}

export async function unlinkCamera(device: DeviceRecord) {
  await change({
    of: cameraOf('device', device.id),
    url: ApiUrlTable.urlDeleteCameraFromDevice(),
    fields: { device_id: device.id },
    affects: [inDevice(device.id, { camera_info: null })],
  });
  appStore.dispatch(changeDevice(device, { isShowCamera: undefined }));
}

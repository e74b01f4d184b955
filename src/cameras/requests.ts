import type { DeviceRecord, Id, Reply } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { currentUser } from '../app/session';
import type { LinkedCamera } from '../device/family';
import type { CameraInfo } from './info';

// What the maker's server is asked about cameras.

const post = <T = unknown>(url: string, fields: Record<string, string | number>) =>
  RequestClient.post<T>(url, { token_id: currentUser()?.token_id ?? '', ...fields });

export const apiAddCameraToDevice = (device_id: Id, camera_id: Id) =>
  post<{ camera_info: LinkedCamera }>(ApiUrlTable.urlAddCameraToDevice(), { device_id, camera_id });
export const apiDeleteCameraFormDevice = (device_id: Id) =>
  post(ApiUrlTable.urlDeleteCameraFromDevice(), { device_id });
export const apiAddCameraToRoom = (room_id: Id, camera_id: Id) =>
  post(ApiUrlTable.urlAddCameraToRoom(), { room_id, camera_id });

/** Gives all that the server then keeps of the camera. */
export const apiUpdateInfoDeviceCamera = (device_id: Id, fields: Record<string, string>) =>
  post<CameraInfo>(ApiUrlTable.urlUpdateInfoCamera(), { device_id, ...fields });

/** What the server or a camera says of its state: a code under its kind, and `state` 1 when it is there. */
export interface CameraState {
  id?: Id;
  state?: unknown;
  [kind: string]: unknown;
}
export const apiGetStateCamera = ({ id }: DeviceRecord) =>
  post<CameraState>(ApiUrlTable.urlGetStateCamera(), { id });
export const apiGetStateCameraBatch = (
  cameras: readonly DeviceRecord[],
): Promise<Reply<CameraState[]>> =>
  post(ApiUrlTable.urlGetMultiStateCamera(), {
    ids: JSON.stringify(cameras.map(({ id }) => id)),
  });

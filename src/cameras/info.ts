import { ROOT_TYPE_CAMERA_2V } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { extraOf } from '../device/extraOf';
import type { LinkedCamera } from '../device/family';
import { getDeviceById } from '../device/lookup';
import type { CameraKey } from '../platform/cameraSdk/types';

/** How a camera is reached, as its device record keeps it. */
export interface CameraInfo extends Partial<CameraKey> {
  /** its kind */
  type?: string;
  // of a camera that the app plays by itself
  domain?: string;
  account?: string;
  port?: string;
  /** the whole address of its stream, in place of all that */
  customLink?: string;
}

/** A camera of the maker's cloud; others are played from their own address. */
export const isCloudCamera = ({ root_type }: DeviceRecord) => root_type === ROOT_TYPE_CAMERA_2V;

export const getCameraByDevice = (device: DeviceRecord | null | undefined) =>
  extraOf(device).camera_info as CameraInfo | undefined;

/**
 * What is known of a camera today. Rooms and doors keep a copy from the day on which it was linked: its password
 * may have changed since.
 */
export const findCameraAndDecodeCameraInfo = (copy: LinkedCamera): CameraInfo =>
  getCameraByDevice(getDeviceById(copy.id)) ?? copy;

/** With what the SDK opens a camera. */
export const keyOf = ({ uuid = '', password = '' }: CameraInfo): CameraKey => ({ uuid, password });
export const keyOfDevice = (device: DeviceRecord) => keyOf(getCameraByDevice(device) ?? {});

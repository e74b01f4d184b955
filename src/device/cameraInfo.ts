import { useMemo } from 'react';
import { FlagGlobal } from '../app/flags';
import type { DeviceDataExtra, DeviceRecord } from '../app/records';
import { Secure } from '../app/secure';
import { useAppSelector } from '../app/store';
import { cameraSdk } from '../platform/cameraSdk';
import { copyDevice } from './copyDevice';
import { extraOf } from './extraOf';
import { getDeviceInfo } from './lookup';

/** Whether cameras of the maker's cloud can be watched, set up and set on this phone. */
export const hasCameraSdk = () => cameraSdk.isPresent && !FlagGlobal.isX86Device;

type CameraInfo = Record<string, unknown>;

/** The server keeps the address and the login of a stream camera sealed with the device's own key. */
const sealedFields = ['domain', 'account', 'password', 'port'];

/** Fails when a field is not sealed with this device's key. An empty one never is. */
export const decodeCameraInfoByIdRoot = (camera: CameraInfo, rootId: string): CameraInfo => ({
  ...camera,
  ...Object.fromEntries(
    sealedFields.map((field) => [
      field,
      camera[field] && Secure.decryptByIdBase64Data(rootId, String(camera[field])),
    ]),
  ),
});

/** Opens the camera's address and login in place. What cannot be opened stays as it came. */
export function openCameraInfo(device: DeviceRecord) {
  const extra = extraOf(device);
  if (!extra.camera_info) return;
  try {
    const camera_info = decodeCameraInfoByIdRoot(extra.camera_info, device.root_id);
    device.data_extra = { ...extra, camera_info };
  } catch {
    // It is open already, or was sealed for another device.
  }
}

/** The settings of a stream camera as the server keeps them. */
export function sealCameraInfo(extra: DeviceDataExtra, rootId: string): DeviceDataExtra {
  const camera = extra.camera_info;
  if (!camera) return extra;
  const sealed = sealedFields.map((field) => [
    field,
    Secure.base64EncryptByDevicesId(String(camera[field] ?? ''), rootId),
  ]);
  return { ...extra, camera_info: { ...camera, ...Object.fromEntries(sealed) } };
}

/** Follows a stream camera; its address and login can be read, whatever the store holds. */
export function useDeviceCamera(params?: { device?: Partial<DeviceRecord> | null } | null) {
  const stored = useAppSelector(() => getDeviceInfo(params?.device?.topicpub));
  return useMemo(() => {
    const device = stored && copyDevice(stored);
    if (device) openCameraInfo(device);
    return device;
  }, [stored]);
}

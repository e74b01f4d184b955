import { queryOptions } from '@tanstack/react-query';
import { cameraSdk } from '../platform/cameraSdk';
import type { CameraKey } from '../platform/cameraSdk/types';
import { throwCameraError } from './failures';

/** What a camera recorded on a day ("YYYY-MM-DD"). */
export const recordingsQuery = (camera: CameraKey, day: string) =>
  queryOptions({
    queryKey: ['cameraRecordings', camera.uuid, day],
    queryFn: () => cameraSdk.execute('getRecordings', { camera, day }).catch(throwCameraError),
  });

/** The pictures that a camera took automatically on a day, oldest first. */
export const alarmPicturesQuery = (camera: CameraKey, day: string) =>
  queryOptions({
    queryKey: ['alarmPictures', camera.uuid, day],
    queryFn: () => cameraSdk.execute('getAlarmPictures', { camera, day }).catch(throwCameraError),
  });

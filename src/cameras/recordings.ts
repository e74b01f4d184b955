import { queryOptions } from '@tanstack/react-query';
import { cameraSdk } from '../platform/cameraSdk';
import type { CameraKey } from '../platform/cameraSdk/types';
import { cameraError } from './failures';

const translated = (error: unknown) => {
  throw cameraError(error);
};

/** What a camera recorded on a day ("YYYY-MM-DD"). */
export const recordingsQuery = (camera: CameraKey, day: string) =>
  queryOptions({
    queryKey: ['cameraRecordings', camera.uuid, day],
    queryFn: () => cameraSdk.execute('getRecordings', { camera, day }).catch(translated),
  });

/** The pictures that a camera took automatically on a day, oldest first. */
export const alarmPicturesQuery = (camera: CameraKey, day: string) =>
  queryOptions({
    queryKey: ['alarmPictures', camera.uuid, day],
    queryFn: () => cameraSdk.execute('getAlarmPictures', { camera, day }).catch(translated),
  });

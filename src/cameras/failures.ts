import { AppError } from '../app/messages/errors';
import { type TextKey, translate } from '../app/texts/translate';
import { CameraFailure, type FailureReason } from '../platform/cameraSdk/types';

export const failureTexts: Record<FailureReason, TextKey> = {
  missing: 'camera.notSupportPlatform',
  offline: 'camera.isOffline',
  password: 'camera.wrongPassword',
  refused: 'camera.refused',
};

export function failureText(error: unknown): string {
  const { reason, code } = error instanceof CameraFailure ? error : { reason: 'refused' as const };
  const text = translate(failureTexts[reason]);
  return code === undefined ? text : `${text} (${code})`;
}

/** The error to throw when a camera has failed. */
export const cameraError = (error: unknown): AppError => {
  const isOffline = error instanceof CameraFailure && error.reason === 'offline';
  return new AppError(isOffline ? 'temporary' : 'refused', failureText(error), { cause: error });
};

/** For `catch` after a call of the camera's SDK. */
export const throwCameraError = (error: unknown): never => {
  throw cameraError(error);
};

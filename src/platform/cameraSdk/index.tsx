import { useEffect, useEffectEvent } from 'react';
import { CameraFailure, type CameraSdk } from './types';
import type { CameraVideoComponent } from './video';

/**
 * The camera maker gives his SDK only to the makers of apps for his cameras, and this build has none: whatever is
 * asked says so. A native module with these steps, and its view, take the place of this file's answers.
 */
export const cameraSdk: CameraSdk = {
  isPresent: false,
  ask: () => Promise.reject(new CameraFailure('missing')),
  begin(_act, _given, { fail } = {}) {
    queueMicrotask(() => fail?.('missing'));
    return () => {};
  },
};

export const CameraVideo: CameraVideoComponent = ({ onFail }) => {
  const fail = useEffectEvent(onFail);
  useEffect(() => fail('missing'), []);
  return null;
};

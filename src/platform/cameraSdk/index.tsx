import { useEffect, useEffectEvent } from 'react';
import { overModules } from './modules';
import { cameraSdkOver } from './steps';
import { CameraFailure, type CameraSdk } from './types';
import type { CameraVideoComponent } from './video';
import { findModule, NativeCameraVideo } from './view';

/**
 * The camera maker gives his SDK only to the makers of apps for his cameras. A build with the native modules that
 * wrap it shows cameras; in any other, whatever is asked says so.
 */
const isPresent = !!findModule('ControlCamera');

const withoutModules: CameraSdk = {
  isPresent,
  ask: () => Promise.reject(new CameraFailure('missing')),
  begin(_act, _given, { fail } = {}) {
    queueMicrotask(() => fail?.('missing'));
    return () => {};
  },
};
const NoVideo: CameraVideoComponent = ({ onFail }) => {
  const fail = useEffectEvent(onFail);
  useEffect(() => fail('missing'), []);
  return null;
};

export const cameraSdk: CameraSdk = isPresent
  ? cameraSdkOver(overModules(findModule))
  : withoutModules;
export const CameraVideo = isPresent ? NativeCameraVideo : NoVideo;

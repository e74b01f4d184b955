import { createElement } from 'react';
import { View } from 'react-native';
import { type BeginCall, cameraSdkOver } from './steps';
import type { CameraVideoComponent } from './video';

let cameras: BeginCall | undefined;

/** Gives the phone of a test its cameras. Without them all are offline. */
export const plugCameras = (played: BeginCall) => {
  cameras = played;
};

export const cameraSdk = cameraSdkOver((call, on) => {
  if (cameras) return cameras(call, on);
  queueMicrotask(() => on.event({ is: 'failed', reason: 'offline' }));
  return { close: () => {} };
});

/** A test tells it by its properties what becomes of the picture. */
export const CameraVideo: CameraVideoComponent = (props) =>
  createElement(View, { ...props, testID: 'camera' } as object);

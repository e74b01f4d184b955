import { createElement, useImperativeHandle } from 'react';
import { View } from 'react-native';
import type { VideoPlayerComponent } from './types';

/** All calls of `seek`. */
export const seeks: [address: string, seconds: number][] = [];

/** A mocked player. Tests call its props to report what happens to the video. */
export const VideoPlayer: VideoPlayerComponent = ({ ref, ...props }) => {
  useImperativeHandle(ref, () => ({
    seek: (seconds) => void seeks.push([props.address, seconds]),
  }));
  return createElement(View, { ...props, testID: 'video' } as object);
};

import { createElement, useImperativeHandle } from 'react';
import { View } from 'react-native';
import type { VideoPlayerComponent } from './types';

/** How often each address was asked to go to which second. */
export const seeks: [address: string, seconds: number][] = [];

/** A test tells it by its properties what becomes of the video. */
export const VideoPlayer: VideoPlayerComponent = ({ ref, ...props }) => {
  useImperativeHandle(ref, () => ({
    seek: (seconds) => void seeks.push([props.address, seconds]),
  }));
  return createElement(View, { ...props, testID: 'video' } as object);
};

import { createElement } from 'react';
import { View } from 'react-native';
import type { StreamPlayerComponent } from './types';

/** A test tells it by its properties what becomes of the stream. */
export const StreamPlayer: StreamPlayerComponent = (props) =>
  createElement(View, { ...props, testID: 'stream' } as object);

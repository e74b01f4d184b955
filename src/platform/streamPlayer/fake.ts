import { createElement } from 'react';
import { View } from 'react-native';
import type { StreamPlayerComponent } from './types';

/** A mocked player. Tests call its props to report what happens to the stream. */
export const StreamPlayer: StreamPlayerComponent = (props) =>
  createElement(View, { ...props, testID: 'stream' } as object);

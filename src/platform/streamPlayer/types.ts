import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface StreamPlayerProps {
  /** "rtsp://..." or another address of a live stream */
  address: string;
  isMuted: boolean;
  onPlaying: () => void;
  /** The stream has ended, or was refused. */
  onStopped: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Plays a live stream for as long as it is there; the picture fills the view. */
export type StreamPlayerComponent = ComponentType<StreamPlayerProps>;

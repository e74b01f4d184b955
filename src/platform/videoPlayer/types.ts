import type { ComponentType, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface VideoPlayerHandle {
  /** s from the beginning */
  seek(seconds: number): void;
}

export interface VideoPlayerProps {
  ref?: Ref<VideoPlayerHandle>;
  /** of a video file, or of the list of a stream's pieces (HLS) */
  address: string;
  /** A player that begins paused loads what comes first, so that it starts at once later. */
  isPaused: boolean;
  isMuted?: boolean;
  /** begins again at its end */
  repeats?: boolean;
  /** The picture moves. */
  onPlaying?: () => void;
  /** It cannot be loaded or played. */
  onFailed?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Plays a video. The picture fills the view, unless much of it would be cut off. */
export type VideoPlayerComponent = ComponentType<VideoPlayerProps>;

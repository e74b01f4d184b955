import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { CameraView, FailureReason } from './types';

export interface CameraVideoProps extends CameraView {
  /** A picture is there, for the first time or of another recording. */
  onPicture: () => void;
  /** It ends here: only a new view tries again. */
  onFail: (reason: FailureReason) => void;
  style?: StyleProp<ViewStyle>;
}
/** What a camera sees. */
export type CameraVideoComponent = ComponentType<CameraVideoProps>;

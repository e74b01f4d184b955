import type { ComponentType, ReactElement, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { CameraKey, CameraView, CameraWifi, FailureReason } from './types';

// What the maker's SDK draws by itself.

export interface CameraVideoProps extends CameraView {
  /** A picture is there, for the first time or of another recording. */
  onPicture: () => void;
  /** It ends here: only a new view tries again. */
  onFail: (reason: FailureReason) => void;
  style?: StyleProp<ViewStyle>;
}
/** What a camera sees. */
export type CameraVideoComponent = ComponentType<CameraVideoProps>;

export interface CameraGridProps {
  /** four places, two beside each other; one without a camera is undefined */
  cameras: readonly (CameraKey | undefined)[];
  /** points of all four */
  width: number;
  height: number;
  /** The phone lies on its side. */
  isRotated: boolean;
}
/** What several cameras see at once: phones play only one `CameraVideo` at a time. */
export type CameraGridComponent = ComponentType<CameraGridProps>;

export interface AlarmPictureProps {
  camera: CameraKey;
  /** "2024-05-31" */
  day: string;
  /** its place among the pictures of that day, and its name there */
  place: number;
  name: string;
  onPicture: () => void;
  onFail: (reason: FailureReason) => void;
  style?: StyleProp<ViewStyle>;
}
/** One picture that a camera took by itself. `saveAlarmPicture` saves the one that is shown. */
export type AlarmPictureComponent = ComponentType<AlarmPictureProps>;

export interface AlarmRegionHandle {
  /** Gives the region to the camera; `onSave` tells what became of it. */
  save(): void;
  /** Puts back what the camera has. */
  restore(): void;
}
export interface AlarmRegionProps {
  ref: Ref<AlarmRegionHandle>;
  camera: CameraKey;
  /** The region differs from the one that the camera has, or no longer does. */
  onChange: (isChanged: boolean) => void;
  onSave: (isTaken: boolean) => void;
  /** Nothing can be drawn. */
  onFail: (reason: FailureReason) => void;
  /** names one part of the picture, both from 1 on */
  labelOf: (row: number, column: number) => string;
}
/**
 * The part of its picture in which a camera watches, to be drawn with a finger. It lies over the live picture, 250
 * points high, except on iPhones, where it shows a picture of its own.
 */
export type AlarmRegionComponent = ComponentType<AlarmRegionProps>;

export interface WifiCodeProps extends CameraWifi {
  /** Draws a text as a QR code, where the SDK does not. */
  draw: (text: string) => ReactElement;
  style?: StyleProp<ViewStyle>;
}
/** The code from which a new camera reads its network. */
export type WifiCodeComponent = ComponentType<WifiCodeProps>;

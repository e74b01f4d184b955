import type { ComponentType, ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface CodeScannerProps {
  /** The text of a QR code; told again and again while the code is in sight. */
  onCode: (text: string) => void;
  /** for a browser without a camera: names the button that reads the code from a picture */
  pictureLabel: ReactNode;
  /** A small code fills the picture, from where the camera still sees it sharp. */
  isClose: boolean;
  style?: StyleProp<ViewStyle>;
}

/** What the camera sees. The person has allowed the app to use it. */
export type CodeScannerComponent = ComponentType<CodeScannerProps>;

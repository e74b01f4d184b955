import { lockAsync, OrientationLock } from 'expo-screen-orientation';
import type { Orientation } from './types';

export const orientation = {
  lockPortrait: () => lockAsync(OrientationLock.PORTRAIT_UP),
  lockLandscape: () => lockAsync(OrientationLock.LANDSCAPE_RIGHT),
} satisfies Orientation;

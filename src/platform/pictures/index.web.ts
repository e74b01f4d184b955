import { launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { pickWith } from './picking';
import type { Pictures } from './types';

export const pictures = {
  choose: pickWith(launchImageLibraryAsync),
  take: pickWith(launchCameraAsync),
  discard: (uri) => URL.revokeObjectURL(uri),
} satisfies Pictures;

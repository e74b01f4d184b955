import { launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { chooseFiles, pickWith } from './picking';
import type { Pictures } from './types';

export const pictures = {
  choose: pickWith(launchImageLibraryAsync),
  take: pickWith(launchCameraAsync),
  chooseFiles,
  discard: (uri) => URL.revokeObjectURL(uri),
} satisfies Pictures;

import { launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { chooseFiles, pickWith } from './picking';
import type { Pictures } from './types';

const takeNew = pickWith(launchCameraAsync);

export const pictures = {
  choose: pickWith(launchImageLibraryAsync),
  take: (size, _confirmLast) => takeNew(size),
  chooseFiles,
  discard: (uri) => URL.revokeObjectURL(uri),
} satisfies Pictures;

import { ROOT_TYPE_CAMERA_2V } from '../app/constants/kinds';
import type { Feature } from '../feature';
import { cameraRemoval, cameraSharing } from './sharing';
import { SettingCameraViewReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const cameras = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  families: [
    {
      name: 'cloudCameras',
      kinds: [ROOT_TYPE_CAMERA_2V],
      removal: cameraRemoval,
      sharing: cameraSharing,
    },
  ],
  slices: { SettingCameraView: SettingCameraViewReducer },
} satisfies Feature;

import type { Feature } from '../feature';
import { SettingCameraViewReducer } from './slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const cameras = {
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  slices: { SettingCameraView: SettingCameraViewReducer },
} satisfies Feature;

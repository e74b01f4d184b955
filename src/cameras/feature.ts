import type { Feature } from '../feature';
import { SettingCameraViewReducer } from './slices';

export const cameras = {
  slices: { SettingCameraView: SettingCameraViewReducer },
} satisfies Feature;

import type { DeviceRecord } from '../app/records';
import { slice } from '../app/slice';

const SettingCameraViewInitial = {
  data: [] as unknown[],
  numberOfView: 0,
  listCamera: [] as DeviceRecord[],
};
export const SettingCameraViewReducer = slice(SettingCameraViewInitial, {});

declare module '../app/store' {
  interface RootState {
    SettingCameraView: typeof SettingCameraViewInitial;
  }
}

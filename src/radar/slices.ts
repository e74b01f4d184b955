import type { DeviceRecord } from '../app/records';
import { slice } from '../app/slice';

const calibInitial = { rada: [] as DeviceRecord[], touch_gate: null as DeviceRecord | null };
export const CalibReducer = slice(calibInitial, {});

const wcModeInitial = { isConnected: null as unknown, isLoadData: false };
export const wcModeReducer = slice(wcModeInitial, {});

declare module '../app/store' {
  interface RootState {
    calib: typeof calibInitial;
    wcMode: typeof wcModeInitial;
  }
}

import type { DeviceRecord } from '../app/records';
import { slice } from '../app/slice';

const hubLockInitial = {
  listLockChild: [] as unknown,
  isWaitDelLock: 0,
  listSmartLock: [] as DeviceRecord[],
  peripheralSmartLockId: {} as { id?: string; deviceId?: string },
  loadingStateSvxLock: false,
  waitConfigLock: false,
  loadingWaitPassageModeLock: 0,
};
export const HubLockReducer = slice(hubLockInitial, {});

declare module '../app/store' {
  interface RootState {
    hubLock: typeof hubLockInitial;
  }
}

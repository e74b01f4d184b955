import type { DeviceRecord } from '../app/records';
import { put, slice } from '../app/slice';

const hubLockInitial = {
  listLockChild: [] as unknown,
  isWaitDelLock: 0,
  listSmartLock: [] as DeviceRecord[],
  peripheralSmartLockId: {} as { id?: string; deviceId?: string },
  loadingStateSvxLock: false,
  waitConfigLock: false,
  loadingWaitPassageModeLock: 0,
};
export const HubLockReducer = slice(hubLockInitial, {
  SET_PERIPHERAL_ID_SMART_LOCK: put('peripheralSmartLockId'),
  SET_LOADING_STATE_SVX_LOCK: put('loadingStateSvxLock'),
});

declare module '../app/store' {
  interface RootState {
    hubLock: typeof hubLockInitial;
  }
}

import { put, slice } from '../app/slice';
import type { Peripheral } from '../platform/bluetooth/types';

const hubLockInitial = {
  /** the lock that was linked last, with the id of its record: it is connected without a search */
  peripheralSmartLockId: {} as Partial<Peripheral> & { deviceId?: string },
  /** a lock is looked for */
  loadingStateSvxLock: false,
  /** a new lock has told its one-time codes: its set-up goes on */
  waitConfigLock: false,
};

export const HubLockReducer = slice(hubLockInitial, {
  SET_PERIPHERAL_ID_SMART_LOCK: put('peripheralSmartLockId'),
  SET_LOADING_STATE_SVX_LOCK: put('loadingStateSvxLock'),
  SET_STATE_WAIT_CONFIG_LOCK: put('waitConfigLock'),
});

export const setStateConfigLock = (data: boolean) => ({ type: 'SET_STATE_WAIT_CONFIG_LOCK', data });

declare module '../app/store' {
  interface RootState {
    hubLock: typeof hubLockInitial;
  }
}

import type { DeviceRecord } from '../app/records';
import { put, slice } from '../app/slice';
import type { Thunk } from '../app/store';

export interface DeviceShareState {
  /** devices offered to the user and not yet answered */
  pending: unknown[];
  received: unknown[];
  shared: unknown[];
  /** the favourite devices of the current house, in their order */
  deviceSuggest: DeviceRecord[];
  /** the devices chosen for the car */
  listDeviceCar: DeviceRecord[];
  listDeviceCarMap: Map<string, DeviceRecord>;
  inviteJoinTeam: unknown[];
  resultDeleteTimerLoop: unknown;
  deviceCommonData: null;
  commonFunctions: null;
  isAC: null;
}

const timeLimitInitial = { listTimeLimit: [] as unknown[], selectUser: [] as unknown[] };

declare module '../app/store' {
  interface RootState {
    device: DeviceShareState;
    timeLimit: typeof timeLimitInitial;
  }
}

export const deviceShareReducer = slice<DeviceShareState>(
  {
    pending: [],
    received: [],
    shared: [],
    deviceSuggest: [],
    listDeviceCar: [],
    listDeviceCarMap: new Map(),
    inviteJoinTeam: [],
    resultDeleteTimerLoop: null,
    deviceCommonData: null,
    commonFunctions: null,
    isAC: null,
  },
  {
    SET_PENDING_RECEIVED: put('pending'),
    SET_RECEIVED: put('received', 'received'),
    SET_DEVICE_SHARED: put('shared'),
    SET_INVITE_JOIN_TEAM: put('inviteJoinTeam', 'invite'),
    SET_DEVICE_SUGGEST: (state, { deviceSuggest }: { deviceSuggest?: DeviceRecord[] }) => ({
      ...state,
      deviceSuggest: deviceSuggest ?? [],
    }),
    SET_DEVICE_CAR: (state, { listDeviceCar }: { listDeviceCar?: DeviceRecord[] }) => ({
      ...state,
      listDeviceCar: listDeviceCar ?? [],
    }),
    SET_DEVICE_CAR_MAP: (
      state,
      { listDeviceCarMap }: { listDeviceCarMap?: Map<string, DeviceRecord> },
    ) => ({ ...state, listDeviceCarMap: listDeviceCarMap ?? new Map() }),
    SET_DELETE_TIMER_LOOP: put('resultDeleteTimerLoop', 'resultDeleteTimerLoop'),
  },
);

export const setDevicePendingReceived = (data: unknown[]) => ({
  type: 'SET_PENDING_RECEIVED',
  data,
});
export const setDeviceReceived = (received: unknown[]) => ({ type: 'SET_RECEIVED', received });
export const setDeviceShared = (data: unknown[]) => ({ type: 'SET_DEVICE_SHARED', data });
export const setInviteJoinTeam = (invite: unknown[]) => ({ type: 'SET_INVITE_JOIN_TEAM', invite });
export const setDeviceSuggest = (deviceSuggest?: DeviceRecord[]) => ({
  type: 'SET_DEVICE_SUGGEST',
  deviceSuggest,
});
export const setResultDeleteTimerLoop = (resultDeleteTimerLoop: unknown) => ({
  type: 'SET_DELETE_TIMER_LOOP',
  resultDeleteTimerLoop,
});
export const setDeviceCar =
  (list: DeviceRecord[]): Thunk =>
  (dispatch) => {
    dispatch({ type: 'SET_DEVICE_CAR', listDeviceCar: list });
    dispatch({
      type: 'SET_DEVICE_CAR_MAP',
      listDeviceCarMap: new Map(list.map((device) => [device.id, device])),
    });
  };

export const timeLimitReducer = slice(timeLimitInitial, {});

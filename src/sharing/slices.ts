import type { DeviceRecord, Id } from '../app/records';
import { put, slice } from '../app/slice';
import type { DeviceUser } from '../device/requests';

/**
 * A device in the lists of shares: one that others share with the user, or one that he shares, once for each
 * person. The person is the other one.
 */
export interface ShareListEntry extends DeviceRecord {
  user_id: Id;
  user_name: string;
  user_phone?: string;
  user_email?: string;
}

/** Hours of the day in which the named people may use a door or gate; they may run over midnight. */
export interface TimeLimitPeriod {
  /** "HH:mm" */
  time_start: string;
  time_end: string;
  /** ids, as texts */
  user: string[];
  isCheck?: true;
}

/** Somebody with whom the device is shared. */
export interface SharedUser extends DeviceUser {
  name: string;
  phone?: string;
  email?: string;
  avatar?: string;
  isCheck?: true;
}

interface DeviceShareState {
  /** devices offered to the user and not yet answered; null until they are known, as the next two */
  pending: ShareListEntry[] | null;
  received: ShareListEntry[] | null;
  shared: ShareListEntry[] | null;
  /** the favourite devices of the current house, in their order; null until its devices are known */
  deviceSuggest: DeviceRecord[] | null;
  /** the devices chosen for the car */
  listDeviceCar: DeviceRecord[];
}

interface TimeLimitState {
  /** of the door or gate that was opened last */
  listTimeLimit: TimeLimitPeriod[];
  /** with whom it is shared */
  selectUser: SharedUser[];
}

declare module '../app/store' {
  interface RootState {
    device: DeviceShareState;
    timeLimit: TimeLimitState;
  }
}

export const deviceShareReducer = slice<DeviceShareState>(
  {
    pending: null,
    received: null,
    shared: null,
    deviceSuggest: null,
    listDeviceCar: [],
  },
  {
    SET_PENDING_RECEIVED: put('pending'),
    SET_RECEIVED: put('received', 'received'),
    SET_DEVICE_SHARED: put('shared'),
    SET_DEVICE_SUGGEST: (state, { deviceSuggest }: { deviceSuggest?: DeviceRecord[] }) => ({
      ...state,
      deviceSuggest: deviceSuggest ?? null,
    }),
    SET_DEVICE_CAR: (state, { listDeviceCar }: { listDeviceCar?: DeviceRecord[] }) => ({
      ...state,
      listDeviceCar: listDeviceCar ?? [],
    }),
  },
);

export const setDevicePendingReceived = (data: ShareListEntry[]) => ({
  type: 'SET_PENDING_RECEIVED',
  data,
});
export const setDeviceReceived = (received: ShareListEntry[]) => ({
  type: 'SET_RECEIVED',
  received,
});
export const setDeviceShared = (data: ShareListEntry[]) => ({ type: 'SET_DEVICE_SHARED', data });
export const setDeviceSuggest = (deviceSuggest?: DeviceRecord[]) => ({
  type: 'SET_DEVICE_SUGGEST',
  deviceSuggest,
});
export const setDeviceCar = (listDeviceCar: DeviceRecord[]) => ({
  type: 'SET_DEVICE_CAR',
  listDeviceCar,
});

/** The list with the marks of those entries turned that are meant. */
const toggled = <T extends { isCheck?: true }>(list: T[], isMeant: (entry: T) => boolean): T[] =>
  list.map((entry) => {
    if (!isMeant(entry)) return entry;
    const { isCheck, ...rest } = entry;
    return (isCheck ? rest : { ...rest, isCheck: true }) as T;
  });

export const timeLimitReducer = slice<TimeLimitState>(
  { listTimeLimit: [], selectUser: [] },
  {
    SET_LIST_TIME_LIMIT: put('listTimeLimit'),
    SET_LIST_USER_TIME: put('selectUser'),
    SET_CHECK_TIME_LIMIT: (state, { data }: { data: TimeLimitPeriod }) => ({
      ...state,
      listTimeLimit: toggled(
        state.listTimeLimit,
        (one) => one.time_start === data.time_start && one.time_end === data.time_end,
      ),
    }),
    SET_CHECK_USER_TIME: (state, { data }: { data: SharedUser }) => ({
      ...state,
      selectUser: toggled(state.selectUser, ({ id }) => id === data.id),
    }),
    SET_UNCHECK_LIST_TIME: (state) => ({
      ...state,
      listTimeLimit: state.listTimeLimit.map(({ isCheck: _, ...period }) => period),
    }),
  },
);

export const setListTimeLimit = (data: TimeLimitPeriod[]) => ({
  type: 'SET_LIST_TIME_LIMIT',
  data,
});
export const setListUserTime = (data: SharedUser[]) => ({ type: 'SET_LIST_USER_TIME', data });
export const setCheckTimeLimit = (data: TimeLimitPeriod) => ({
  type: 'SET_CHECK_TIME_LIMIT',
  data,
});
export const setCheckUser = (data: SharedUser) => ({ type: 'SET_CHECK_USER_TIME', data });
export const setUnCheckTimeLimit = () => ({ type: 'SET_UNCHECK_LIST_TIME' });

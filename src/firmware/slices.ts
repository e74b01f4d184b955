import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { put, slice } from '../app/slice';
import { isDeviceLanChild } from '../device/lan/gateway';

/** Progress of one device's update. Every write replaces the whole record. */
export interface UpdateInfo {
  isUpdating: boolean;
  /** percent */
  progress?: number;
  /** the kind being updated */
  type?: string;
  /** percent of the download that comes first */
  downloadPcn?: number;
}

export interface UpdateState {
  dataUpdate: unknown;
  updateSuccess: boolean;
  /** root id of the gateway whose update was started last */
  deviceUpdate: string | false;
  /** a door's or gate's Wi-Fi update runs; there is one at a time */
  isUpdating: boolean;
  /** 0 to 1 */
  progress: number;
  listUpdateInfo: Record<string, UpdateInfo>;
  /** one record a device that has a newer firmware */
  listDeviceCanUpdate: DeviceRecord[];
  updateLanInfo: Record<string, unknown>;
}

export interface FirmwareVersionInfo {
  versionCode: Numeric;
  versionName: string;
  url: string;
  requiteUpdate: Numeric;
  timeUpdate: Numeric;
  isActive: unknown;
  isRelease: unknown;
  fwType: string;
  versionSmallerRequiteUpdate?: Numeric;
  user?: unknown;
  description?: string;
}

type Catalogue = Record<string, FirmwareVersionInfo[]>;
export interface FirmwareState {
  firmWare: unknown;
  fwRelease: Record<string, FirmwareVersionInfo> | null;
  fwList: Catalogue | null;
  /** every published version; staff only */
  fwDevList: Catalogue | null;
}

const dfu = { state: '', percent: 0, topic: 'Hello log' };

declare module '../app/store' {
  interface RootState {
    update: UpdateState;
    fw: FirmwareState;
    dfu: typeof dfu;
  }
}

const idle: UpdateState = {
  dataUpdate: null,
  updateSuccess: false,
  deviceUpdate: false,
  isUpdating: false,
  progress: 0,
  listUpdateInfo: {},
  listDeviceCanUpdate: [],
  updateLanInfo: {},
};

const isSameRoot = (a: DeviceRecord, b: DeviceRecord) => equalVal(a.root_id, b.root_id);

export const updateDeviceReducer = slice<UpdateState>(idle, {
  SET_LIST_UPDATE_INFO: (state, action: { key: string; updateInfo: UpdateInfo }) => ({
    ...state,
    listUpdateInfo: { ...state.listUpdateInfo, [action.key]: action.updateInfo },
  }),
  SET_DEVICE_LIST_CAN_UPDATE: put('listDeviceCanUpdate', 'listDeviceCanUpdate'),
  ADD_DEVICE_CAN_UPDATE: (state, { device }: { device: DeviceRecord }) =>
    state.listDeviceCanUpdate.some((known) => isSameRoot(known, device))
      ? state
      : { ...state, listDeviceCanUpdate: [...state.listDeviceCanUpdate, device] },
  REMOVE_DEVICE_CAN_UPDATE: (state, { device }: { device: DeviceRecord }) => ({
    ...state,
    listDeviceCanUpdate: state.listDeviceCanUpdate.filter((known) => !isSameRoot(known, device)),
  }),
  RESET_DEVICE_CAN_UPDATE: (state) => ({ ...state, listDeviceCanUpdate: [] }),
  SET_DATA_UPDATE: put('dataUpdate', 'dataUpdate'),
  SET_UPDATE_SUCCESS: put('updateSuccess', 'updateSuccess'),
  SET_DEVICE_UPDATE: put('deviceUpdate', 'deviceUpdate'),
  SET_IS_UPDATING: (state, { isUpdating }: { isUpdating: boolean }) => ({
    ...state,
    isUpdating,
    progress: 0,
  }),
  SET_PROGRESS_UPDATE: put('progress', 'progress'),
  SET_UPDATE_COMPLETE: () => idle,
});

export const addDeviceCanUpdate = (device: DeviceRecord, _caller?: string) => ({
  type: 'ADD_DEVICE_CAN_UPDATE',
  device,
});
export const removeDeviceCanUpdate = (device: DeviceRecord) => ({
  type: 'REMOVE_DEVICE_CAN_UPDATE',
  device,
});
export const resetDeviceCanUpdate = () => ({ type: 'RESET_DEVICE_CAN_UPDATE' });
export const setDeviceCanUpdate = (listDeviceCanUpdate: DeviceRecord[]) => ({
  type: 'SET_DEVICE_LIST_CAN_UPDATE',
  listDeviceCanUpdate,
});
export const setDeviceUpdate = (deviceUpdate: string | false) => ({
  type: 'SET_DEVICE_UPDATE',
  deviceUpdate,
});
export const setIsUpdating = (isUpdating: boolean) => ({ type: 'SET_IS_UPDATING', isUpdating });
export const setProgressUpdate = (progress: number) => ({ type: 'SET_PROGRESS_UPDATE', progress });

/** A gateway updates its devices kind by kind: they share the record of one update. */
export const getKeyOfUpdateInfo = ({ root_type: kind, root_id }: DeviceRecord): string =>
  isDeviceLanChild(kind) ? ROOT_TYPE_GATEWAY : root_id;
export const setUpdateInfo = (device: DeviceRecord, updateInfo: UpdateInfo) => ({
  type: 'SET_LIST_UPDATE_INFO',
  key: getKeyOfUpdateInfo(device),
  updateInfo,
});
export const setUpdateComplete = () => ({ type: 'SET_UPDATE_COMPLETE' });
export const setUpdateSuccess = (updateSuccess: boolean) => ({
  type: 'SET_UPDATE_SUCCESS',
  updateSuccess,
});

export const firmWareReducer = slice<FirmwareState>(
  { firmWare: null, fwRelease: null, fwList: null, fwDevList: null },
  {
    SET_FIRM_WARE: put('firmWare'),
    SET_FIRM_LIST: (state, { fwList, fwRelease }: ReturnType<typeof setFw>) => ({
      ...state,
      fwList,
      fwRelease,
    }),
    SET_FIRM_DEV_LIST: put('fwDevList', 'fwDevList'),
  },
);

export const setFirmWare = (data: unknown) => ({ type: 'SET_FIRM_WARE', data });
export const setFw = (fwList: Catalogue, fwRelease: Record<string, FirmwareVersionInfo>) => ({
  type: 'SET_FIRM_LIST',
  fwList,
  fwRelease,
});
export const setFwDev = (fwDevList: Catalogue) => ({ type: 'SET_FIRM_DEV_LIST', fwDevList });

export const DfuReducer = slice(dfu, {});

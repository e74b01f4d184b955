import type { DeviceRecord, Numeric } from '../app/records';
import { put, slice } from '../app/slice';

/** The update of one chip of a device, which this phone has begun. */
export interface UpdateInfo {
  isUpdating: boolean;
  /** the name under which its firmware is published, and the build that it is to run */
  image: string;
  build: number;
  /** ms */
  startedAt: number;
  /** ms; when the device has told its progress last */
  heardAt?: number;
  /** percent, from devices that tell it */
  progress?: number;
  /** percent of the download that comes first */
  downloadPcn?: number;
  /** how far the phone is, where it writes the firmware itself */
  step?: 'load' | 'search' | 'connect' | 'send' | 'install';
  /** why the device does not run the new firmware */
  problem?: UpdateProblem;
}
export type UpdateProblem =
  'notAllowed' | 'refused' | 'old' | 'silent' | 'notLoaded' | 'notFound' | 'lost';

interface UpdateState {
  /** By root id. A device nearby that the house does not know has the name of its firmware there. */
  listUpdateInfo: Record<string, UpdateInfo>;
  /** one record a device that has a newer firmware */
  listDeviceCanUpdate: DeviceRecord[];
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

interface FirmwareState {
  /** what is released, by the name under which it is published */
  fwRelease: Record<string, FirmwareVersionInfo> | null;
  /** every version that was ever published; staff only */
  fwDevList: Record<string, FirmwareVersionInfo[]> | null;
}

declare module '../app/store' {
  interface RootState {
    update: UpdateState;
    fw: FirmwareState;
  }
}

export const updateDeviceReducer = slice<UpdateState>(
  { listUpdateInfo: {}, listDeviceCanUpdate: [] },
  {
    SET_LIST_UPDATE_INFO: (state, action: { key: string; updateInfo: UpdateInfo }) => ({
      ...state,
      listUpdateInfo: { ...state.listUpdateInfo, [action.key]: action.updateInfo },
    }),
    SET_DEVICE_LIST_CAN_UPDATE: put('listDeviceCanUpdate', 'listDeviceCanUpdate'),
  },
);

export const setDeviceCanUpdate = (listDeviceCanUpdate: DeviceRecord[]) => ({
  type: 'SET_DEVICE_LIST_CAN_UPDATE',
  listDeviceCanUpdate,
});
export const setUpdateInfo = (device: DeviceRecord, updateInfo: UpdateInfo) => ({
  type: 'SET_LIST_UPDATE_INFO',
  key: device.root_id,
  updateInfo,
});

export const firmWareReducer = slice<FirmwareState>(
  { fwRelease: null, fwDevList: null },
  {
    SET_FIRM_LIST: put('fwRelease', 'fwRelease'),
    SET_FIRM_DEV_LIST: put('fwDevList', 'fwDevList'),
  },
);

export const setFw = (fwRelease: FirmwareState['fwRelease']) => ({
  type: 'SET_FIRM_LIST',
  fwRelease,
});
export const setFwDev = (fwDevList: FirmwareState['fwDevList']) => ({
  type: 'SET_FIRM_DEV_LIST',
  fwDevList,
});

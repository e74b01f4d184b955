import type { Id, Numeric } from '../app/records';
import { put, slice } from '../app/slice';

/** A button of a wall switch that commands a LED network. */
interface SwitchLink {
  /** root id of the switch */
  id: string;
  /** number of its channel */
  btn: Numeric;
  /** 1 the link works, 2 it rests */
  en: Numeric;
}

/** A lamp that a DALI master has found. */
interface DaliNode {
  index: number;
  root_id: string;
  name?: string;
}

/** What screens wait for, and what LED networks have answered meanwhile. Never stored. */
interface DledState {
  isWaitChangeRoot: boolean;
  /** 1 while one lamp is asked how it is */
  isWaitGetInfoLed: number;
  /** 1 while the root is asked for its lamps, 2 when it has lost them */
  isWaitGetInfoListLed: number;
  /** the remote that reports itself while the driver learns */
  dledRfId: string | null;
  /** members of the group that was asked for last, by their indexes, and the device it was asked for */
  groupDevices: { deviceId: Id | null; groupId: number | null; groupDevs: number[] };
  /** by device: 1 for each of the 16 groups that has members */
  groupAvailableMap: Record<Id, number[]>;
  setLinkDevice: Record<Id, SwitchLink | null>;
  daliScan: { nodeCount: number | null; nodes: DaliNode[] };
  /** 0 none, 1 the DALI master looks for lamps, 2 it has told how many there are */
  stepScanDled: number;
}

declare module '../app/store' {
  interface RootState {
    dLed: DledState;
  }
}

const initial: DledState = {
  isWaitChangeRoot: false,
  isWaitGetInfoLed: 0,
  isWaitGetInfoListLed: 0,
  dledRfId: null,
  groupDevices: { deviceId: null, groupId: null, groupDevs: [] },
  groupAvailableMap: {},
  setLinkDevice: {},
  daliScan: { nodeCount: null, nodes: [] },
  stepScanDled: 0,
};

const without = <T>(map: Record<Id, T>, id: Id): Record<Id, T> =>
  Object.fromEntries(Object.entries(map).filter(([key]) => key !== String(id)));

export const DledReducer = slice<DledState>(initial, {
  SET_STATE_LOAD_DATA_LED: put('isWaitGetInfoLed'),
  SET_STATE_WAIT_INFO_LIST_LED: put('isWaitGetInfoListLed'),
  SET_STATE_WAIT_CHANGE_ROOT: put('isWaitChangeRoot'),
  SET_DLED_RF: put('dledRfId'),
  SET_STEP_SCAN_DLED: put('stepScanDled', 'payload'),

  SET_GROUP_DEVICES: (state, { deviceId, groupId, groupDevs }) => ({
    ...state,
    groupDevices: { deviceId, groupId, groupDevs },
  }),
  SET_GROUP_AVAILABLE: (state, { payload: { deviceId, groupAvailable } }) => ({
    ...state,
    groupAvailableMap: { ...state.groupAvailableMap, [deviceId]: groupAvailable },
  }),

  SET_LINK_DEVICE: (state, { deviceId, linkData }) => ({
    ...state,
    setLinkDevice: { ...state.setLinkDevice, [deviceId]: linkData },
  }),
  CLEAR_LINK_DEVICE_BY_ID: (state, { payload: { deviceId } }) => ({
    ...state,
    setLinkDevice: without(state.setLinkDevice, deviceId),
  }),

  DALI_SCAN_NODE_COUNT: (state, { payload }) => ({
    ...state,
    daliScan: { ...state.daliScan, nodeCount: payload },
  }),
  ADD_DALI_NODE_INFO: (state, { payload }) => ({
    ...state,
    daliScan: { ...state.daliScan, nodes: [...state.daliScan.nodes, payload] },
  }),
  DALI_SCAN_CLEAR: (state) => ({
    ...state,
    daliScan: { nodeCount: 0, nodes: [] },
    stepScanDled: 0,
  }),
});

const withData =
  <T>(type: string) =>
  (data: T) => ({ type, data });
const withPayload =
  <T>(type: string) =>
  (payload: T) => ({ type, payload });

export const setStateWaitLoadDataLed = withData<number>('SET_STATE_LOAD_DATA_LED');
export const setStateWaitInfoListLed = withData<number>('SET_STATE_WAIT_INFO_LIST_LED');
export const setWaitChangeLedRoot = withData<boolean>('SET_STATE_WAIT_CHANGE_ROOT');
export const setDledRf = withData<DledState['dledRfId']>('SET_DLED_RF');

export const setGroupDevices = (
  deviceId: Id | null,
  groupId: number | null,
  groupDevs: number[],
) => ({ type: 'SET_GROUP_DEVICES', deviceId, groupId, groupDevs });
export const setGroupAvailable = (deviceId: Id, groupAvailable: number[]) => ({
  type: 'SET_GROUP_AVAILABLE',
  payload: { deviceId, groupAvailable },
});

export const setLinkDevice = (deviceId: Id, linkData: SwitchLink | null) => ({
  type: 'SET_LINK_DEVICE',
  deviceId,
  linkData,
});
export const clearLinkDeviceById = (deviceId: Id) => ({
  type: 'CLEAR_LINK_DEVICE_BY_ID',
  payload: { deviceId },
});

export const setDaliNodeCount = withPayload<number>('DALI_SCAN_NODE_COUNT');
export const addDaliNodeInfo = withPayload<DaliNode>('ADD_DALI_NODE_INFO');
export const clearDaliScanData = () => ({ type: 'DALI_SCAN_CLEAR' });
export const setStepScanDled = withPayload<number>('SET_STEP_SCAN_DLED');

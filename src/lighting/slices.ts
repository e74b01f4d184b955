import type { Id, Numeric } from '../app/records';
import { put, slice } from '../app/slice';
import type { RootState } from '../app/store';

/** A LED driver of a run in which several are set up one after the other. */
export interface DledConfigEntry {
  id: string | null;
  rssi?: number | null;
  /** it has had its turn */
  isConnected?: boolean;
  /** ... and works */
  isConfigured?: boolean;
  responseData?: unknown;
}

/** A button of a wall switch that commands a LED network. */
export interface SwitchLink {
  /** root id of the switch */
  id: string;
  /** number of its channel */
  btn: Numeric;
  /** 1 the link works, 2 it rests */
  en: Numeric;
}

/** A lamp that a DALI master has found. */
export interface DaliNode {
  index: number;
  root_id: string;
  name?: string;
}

// The two halves of a link with a wall switch, and how far each is.
export const TYPE_COMMAND_DLED = 'dLedCmd';
export const TYPE_COMMAND_SWV3 = 'switchCmd';
export const TYPE_STATE_FAIL = 0;
export const TYPE_STATE_SUCCESS = 1;
export const TYPE_STATE_PENDING = 2;
type LinkCommand = typeof TYPE_COMMAND_DLED | typeof TYPE_COMMAND_SWV3;
type LinkStatus = Partial<Record<LinkCommand, number>> & { timestamp: number };

/** What screens wait for, and what LED networks have answered meanwhile. Never stored. */
export interface DledState {
  /** the lamp that is being added */
  index: number | null;
  netkey: string | null;
  mac_node: string | null;
  /** a driver near the phone is ready to be set up */
  isWaitIndex: boolean;
  /** 2: a driver has taken its settings */
  isWaitMacNode: number;
  isWaitCmd3: number;
  /** 2: a new root has taken its index */
  isWaitConfigNewRoot: number;
  isWaitChangeRoot: boolean;
  /** 1 while one lamp is asked how it is */
  isWaitGetInfoLed: number;
  /** 2 while a lamp is taken out of its network */
  isWaitDelChild: number;
  /** 1 while the root is asked for its lamps, 2 when it has lost them */
  isWaitGetInfoListLed: number;
  /** `result` 2 while the lamp with this index takes new firmware, else 3 */
  stateUpdate: { result: number; index_update: number };
  /** how the last update has ended; `ls_fail` holds the indexes of the lamps that failed */
  updateDone: { result: number | null; ls_fail: number[] };
  stepConfig: number;
  configData: DledConfigEntry[] | null;
  /** changes whenever a single lamp was switched */
  isTurn: number;
  /** the remote that reports itself while the driver learns */
  dledRfId: string | null;
  /** members of the group that was asked for last, by their indexes, and the device it was asked for */
  groupDevices: { deviceId: Id | null; groupId: number | null; groupDevs: number[] };
  /** by device: 1 for each of the 16 groups that has members */
  groupAvailableMap: Record<Id, number[]>;
  setLinkDevice: Record<Id, SwitchLink | null>;
  linkCommandStatus: Record<Id, LinkStatus>;
  daliScan: { nodeCount: number | null; nodes: DaliNode[]; indexList: number[] };
  /** 0 none, 1 the DALI master looks for lamps, 2 it has told how many there are */
  stepScanDled: number;
  flagScan: boolean;
  /** changes whenever another phone has changed the scenes of a network */
  flagTopic: boolean;
}

declare module '../app/store' {
  interface RootState {
    dLed: DledState;
  }
}

const initial: DledState = {
  index: null,
  netkey: null,
  isWaitIndex: false,
  isWaitChangeRoot: false,
  mac_node: null,
  isWaitMacNode: 0,
  isWaitConfigNewRoot: 0,
  isWaitGetInfoLed: 0,
  isWaitDelChild: 0,
  stateUpdate: { result: 3, index_update: -1 },
  updateDone: { result: null, ls_fail: [] },
  isWaitCmd3: 0,
  isWaitGetInfoListLed: 0,
  stepConfig: 1,
  isTurn: 1,
  configData: [],
  dledRfId: null,
  groupDevices: { deviceId: null, groupId: null, groupDevs: [] },
  groupAvailableMap: {},
  setLinkDevice: {},
  linkCommandStatus: {},
  daliScan: { nodeCount: null, nodes: [], indexList: [] },
  stepScanDled: 0,
  flagScan: false,
  flagTopic: false,
};

/** A run without drivers still has this one. */
const noDriver: DledConfigEntry = {
  id: null,
  rssi: null,
  isConnected: false,
  isConfigured: false,
  responseData: null,
};

const without = <T>(map: Record<Id, T>, id: Id): Record<Id, T> =>
  Object.fromEntries(Object.entries(map).filter(([key]) => key !== String(id)));

const setNodeCount = (state: DledState, { payload }: { payload: number }) => ({
  ...state,
  daliScan: { ...state.daliScan, nodeCount: payload },
});
const addNode = (state: DledState, { payload }: { payload: DaliNode }) => ({
  ...state,
  daliScan: { ...state.daliScan, nodes: [...state.daliScan.nodes, payload] },
});

export const DledReducer = slice<DledState>(initial, {
  SET_INDEX_CHILD_LED: put('index'),
  SET_NET_KEY_CHILD_LED: put('netkey'),
  SET_STATE_LOAD_INDEX: put('isWaitIndex'),
  SET_MAC_NODE_CHILD_LED: put('mac_node'),
  SET_STATE_MAC_NODE_INDEX: put('isWaitMacNode'),
  SET_STATE_LOAD_CONFIG_NEW_ROOT: put('isWaitConfigNewRoot'),
  SET_STATE_LOAD_DATA_LED: put('isWaitGetInfoLed'),
  SET_STATE_WAIT_DEL_CHILD_LED: put('isWaitDelChild'),
  SET_STATE_UPDATE_LED: put('stateUpdate'),
  SET_STATE_UPDATE_DONE_LED: put('updateDone'),
  SET_STATE_WAIT_CMD_3: put('isWaitCmd3'),
  SET_STATE_WAIT_INFO_LIST_LED: put('isWaitGetInfoListLed'),
  SET_IS_TURN: put('isTurn'),
  SET_STATE_WAIT_CHANGE_ROOT: put('isWaitChangeRoot'),
  SET_DLED_RF: put('dledRfId'),
  SET_STEP_CONFIG_LED: put('stepConfig', 'step'),
  SET_STEP_SCAN_DLED: put('stepScanDled', 'payload'),
  FLAG_CAN_ADD_ROOT: put('flagScan', 'payload'),
  FLAG_GET_LIST_TOPIC: put('flagTopic', 'payload'),

  SET_DLED_CONFIG_DATA: (state, { data, replaceAll }) => ({
    ...state,
    configData: replaceAll ? data : (data ?? state.configData),
  }),
  ADD_DEVICE_TO_CONFIG_DATA: (state, { deviceData }: { deviceData: DledConfigEntry }) => {
    const list = state.configData ?? [];
    const isKnown = list.some(({ id }) => id === deviceData.id);
    return {
      ...state,
      configData: isKnown
        ? list.map((entry) => (entry.id === deviceData.id ? { ...entry, ...deviceData } : entry))
        : [...list, deviceData],
    };
  },
  UPDATE_DEVICE_IN_CONFIG_DATA: (state, { deviceId, updates }) => ({
    ...state,
    configData: (state.configData ?? []).map((entry) =>
      entry.id === deviceId ? { ...entry, ...updates } : entry,
    ),
  }),
  REMOVE_DEVICE_FROM_CONFIG_DATA: (state, { deviceId }) => ({
    ...state,
    configData: (state.configData ?? []).filter(({ id }) => id !== deviceId),
  }),
  CLEAR_CONFIG_DATA: (state) => ({ ...state, configData: [noDriver] }),

  SET_GROUP_DEVICES: (state, { deviceId, groupId, groupDevs }) => ({
    ...state,
    groupDevices: { deviceId, groupId, groupDevs },
  }),
  SET_GROUP_AVAILABLE: (state, { payload: { deviceId, groupAvailable } }) => ({
    ...state,
    groupAvailableMap: { ...state.groupAvailableMap, [deviceId]: groupAvailable },
  }),
  CLEAR_GROUP_AVAILABLE: (state, { payload: { deviceId } }) => ({
    ...state,
    groupAvailableMap: without(state.groupAvailableMap, deviceId),
  }),
  CLEAR_OLD_GROUP_AVAILABLE: (state, { payload: { activeDeviceIds } }) => ({
    ...state,
    groupAvailableMap: Object.fromEntries(
      Object.entries(state.groupAvailableMap).filter(([id]) =>
        activeDeviceIds.map(String).includes(id),
      ),
    ),
  }),

  SET_LINK_DEVICE: (state, { deviceId, linkData }) => ({
    ...state,
    setLinkDevice: { ...state.setLinkDevice, [deviceId]: linkData },
  }),
  RESET_LINK_DEVICE: (state) => ({ ...state, setLinkDevice: {} }),
  CLEAR_LINK_DEVICE_BY_ID: (state, { payload: { deviceId } }) => ({
    ...state,
    setLinkDevice: without(state.setLinkDevice, deviceId),
  }),
  SET_STATE_WAIT_LINK_COMMAND_STATUS: (state, { payload }) => {
    const { deviceId, commandType, status, timestamp } = payload;
    const known = state.linkCommandStatus[deviceId];
    return {
      ...state,
      linkCommandStatus: {
        ...state.linkCommandStatus,
        [deviceId]: { ...known, [commandType]: status, timestamp },
      },
    };
  },
  RESET_STATE_WAIT_LINK_COMMAND_STATUS: (state, { payload: { deviceId } }) => ({
    ...state,
    linkCommandStatus: without(state.linkCommandStatus, deviceId),
  }),

  DALI_SCAN_NODE_COUNT: setNodeCount,
  SET_DALI_NODE_COUNT: setNodeCount,
  SET_DALI_INDEX_LIST: (state, { payload }) => ({
    ...state,
    daliScan: { ...state.daliScan, indexList: payload },
  }),
  ADD_DALI_NODE_INFO: addNode,
  DALI_SCAN_NODE_INFO: addNode,
  DALI_SCAN_CLEAR: (state) => ({
    ...state,
    daliScan: { nodeCount: 0, nodes: [], indexList: [] },
    stepScanDled: 0,
  }),
});

const withData =
  <T>(type: string) =>
  (data: T) => ({ type, data });
const withPayload =
  <T>(type: string) =>
  (payload: T) => ({ type, payload });

export const setIndexAddChildLed = withData<DledState['index']>('SET_INDEX_CHILD_LED');
export const setNetKeyAddChildLed = withData<DledState['netkey']>('SET_NET_KEY_CHILD_LED');
export const setStateWaitIndex = withData<boolean>('SET_STATE_LOAD_INDEX');
export const setMacNodeChildLed = withData<DledState['mac_node']>('SET_MAC_NODE_CHILD_LED');
export const setStateWaitMacNode = withData<number>('SET_STATE_MAC_NODE_INDEX');
export const setStateWaitConfigNewRoot = withData<number>('SET_STATE_LOAD_CONFIG_NEW_ROOT');
export const setStateWaitLoadDataLed = withData<number>('SET_STATE_LOAD_DATA_LED');
export const setStateWaitDelLed = withData<number>('SET_STATE_WAIT_DEL_CHILD_LED');
export const setStateUpdateLed = withData<DledState['stateUpdate']>('SET_STATE_UPDATE_LED');
export const setStateUpdateDone = withData<DledState['updateDone']>('SET_STATE_UPDATE_DONE_LED');
export const setStateWaitCmd3 = withData<number>('SET_STATE_WAIT_CMD_3');
export const setStateWaitInfoListLed = withData<number>('SET_STATE_WAIT_INFO_LIST_LED');
export const setIsTurnOnLedChild = withData<number>('SET_IS_TURN');
export const setWaitChangeLedRoot = withData<boolean>('SET_STATE_WAIT_CHANGE_ROOT');
export const setDledRf = withData<DledState['dledRfId']>('SET_DLED_RF');
export const setStepConfigDriverLed = (step: number) => ({ type: 'SET_STEP_CONFIG_LED', step });

export const setDLedConfigData = (data: DledConfigEntry[] | null, replaceAll = false) => ({
  type: 'SET_DLED_CONFIG_DATA',
  data,
  replaceAll,
});
export const addDeviceToConfigData = (deviceData: DledConfigEntry) => ({
  type: 'ADD_DEVICE_TO_CONFIG_DATA',
  deviceData,
});
export const updateDeviceInConfigData = (deviceId: string, updates: Partial<DledConfigEntry>) => ({
  type: 'UPDATE_DEVICE_IN_CONFIG_DATA',
  deviceId,
  updates,
});
export const removeDeviceFromConfigData = (deviceId: string) => ({
  type: 'REMOVE_DEVICE_FROM_CONFIG_DATA',
  deviceId,
});
export const clearConfigData = () => ({ type: 'CLEAR_CONFIG_DATA' });

export const setGroupDevices = (
  deviceId: Id | null,
  groupId: number | null,
  groupDevs: number[],
) => ({ type: 'SET_GROUP_DEVICES', deviceId, groupId, groupDevs });
export const setGroupAvailable = (deviceId: Id, groupAvailable: number[]) => ({
  type: 'SET_GROUP_AVAILABLE',
  payload: { deviceId, groupAvailable },
});
export const clearGroupAvailable = (deviceId: Id) => ({
  type: 'CLEAR_GROUP_AVAILABLE',
  payload: { deviceId },
});
export const clearOldGroupAvailable = (activeDeviceIds: readonly Id[]) => ({
  type: 'CLEAR_OLD_GROUP_AVAILABLE',
  payload: { activeDeviceIds },
});

export const setLinkDevice = (deviceId: Id, linkData: SwitchLink | null) => ({
  type: 'SET_LINK_DEVICE',
  deviceId,
  linkData,
});
export const resetLinkDevice = () => ({ type: 'RESET_LINK_DEVICE' });
export const clearLinkDeviceById = (deviceId: Id) => ({
  type: 'CLEAR_LINK_DEVICE_BY_ID',
  payload: { deviceId },
});
export const setLinkCommandStatus = (deviceId: Id, commandType: LinkCommand, status: number) => ({
  type: 'SET_STATE_WAIT_LINK_COMMAND_STATUS',
  payload: { deviceId, commandType, status, timestamp: Date.now() },
});
export const resetLinkCommandStatus = (deviceId: Id) => ({
  type: 'RESET_STATE_WAIT_LINK_COMMAND_STATUS',
  payload: { deviceId },
});

export const setDaliNodeCount = withPayload<number>('DALI_SCAN_NODE_COUNT');
export const setDaliIndexList = withPayload<number[]>('SET_DALI_INDEX_LIST');
export const addDaliNodeInfo = withPayload<DaliNode>('ADD_DALI_NODE_INFO');
export const clearDaliScanData = () => ({ type: 'DALI_SCAN_CLEAR' });
export const setStepScanDled = withPayload<number>('SET_STEP_SCAN_DLED');
export const flagCanAddRoot = withPayload<boolean>('FLAG_CAN_ADD_ROOT');
export const flagTriggerTopicLed = withPayload<boolean>('FLAG_GET_LIST_TOPIC');

const halves = (state: RootState, deviceId: Id): (number | undefined)[] => {
  const status = state.dLed.linkCommandStatus[deviceId];
  return status ? [status[TYPE_COMMAND_DLED], status[TYPE_COMMAND_SWV3]] : [];
};
export const selectLinkCommandsPending = (state: RootState, deviceId: Id): boolean =>
  halves(state, deviceId).includes(TYPE_STATE_PENDING);
export const selectLinkCommandsFailed = (state: RootState, deviceId: Id): boolean =>
  halves(state, deviceId).includes(TYPE_STATE_FAIL);
export const selectLinkCommandsSuccess = (state: RootState, deviceId: Id): boolean => {
  const known = halves(state, deviceId);
  return known.length > 0 && known.every((status) => status === TYPE_STATE_SUCCESS);
};

import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import { type Action, put, slice } from '../app/slice';
import { rootExtraOf } from '../device/rootExtra';
import type {
  ButtonActions,
  ButtonCollection,
  LinkDeviceGroup,
  LinkedSensorEntry,
  RadarAdmission,
  RadarLink,
  SensorLink,
  SensorLinkGroup,
  SwitchLink,
  ZelLinks,
} from './records';

type Patch = { zelLinks: ZelLinks };

const linkInitial = {
  /** sensors that drive switches, as gateways tell them */
  listLinkSensorFromHS: [] as SensorLinkGroup[],
  /** switches that follow each other */
  listLink: [] as SwitchLink[],
  /** what is picked for the link that is being made; `select` holds what it does */
  listLinkDevice: [] as DeviceRecord[],
  listDeviceSupport: [] as DeviceRecord[],
  groupDevice: [] as LinkDeviceGroup[],
  /** one channel of each switch that keeps links with radars */
  groupDeviceLinkRada: [] as DeviceRecord[],
  /** what became of the last link: 0 nothing yet, 1 made, 2 refused */
  isLinkSuccess: 0,
  /** sensors that drive switches and doors, as these tell them */
  listSensorLink: [] as SensorLinkGroup[],
  listSensorLinkWithOutHS: [] as DeviceRecord[],
  listRadaLinkOffline: [] as RadarLink[],
  listRadaLinkSwitchBle: [] as RadarLink[],
  /** the sensor that a switch has found, by its address with colons */
  dataSensorWaitConfig: null as { id: string } | null,
  /** asks the list of links to load anew */
  linkSensorReload: false,
  /** linked sensors in the words of the switches */
  listSensorDevice: [] as LinkedSensorWords[],
  /** sensors that a gateway hears */
  listSensor: [] as { id: string }[],
  stateConnectForBle: 0,
  countConnectBle: 0,
  statusCheckDeleteSensor: 0,
  statusCheckDelaySensor: 0,
  statusCheckTimerSensor: 0,
  stateEnableDeviceBluetooth: 0,
  listZelLinkSwitchFail: [] as { deviceName: string; message: string }[],
  dataInfoConnect: [] as unknown[],
  detailLinkRadaOffline: null as RadarLink | null,
  arrayCheckAllowLinkRadaOffline: [] as RadarAdmission[],
  groupDeviceLinkRadaBle: [] as DeviceRecord[],
  /** asks the lists of stair sensors to load anew */
  stateReload: false,
  /** addresses of the scene buttons that the switch on screen obeys */
  listLinkZelOffline: [] as string[],
  /** changes of `data_extra.zelLinks` that wait to be saved, by the device's id */
  patches: {} as Record<string, Patch[]>,
  mergedData: {} as Record<string, Partial<Patch>>,
  /** addresses of the scene buttons that gateway switches obey: by switch, then by channel */
  linkZelR6: {} as Record<string, Record<string, number[]>>,
};
export type LinkState = typeof linkInitial;

/** A linked sensor as its switch tells it. */
export interface LinkedSensorWords {
  id: string;
  index?: Numeric;
  act1?: Numeric;
  act2?: Numeric;
  t?: Numeric;
  v?: Numeric;
  b?: Numeric;
  bat?: Numeric;
  u?: Numeric;
  [member: string]: unknown;
}

const zelDeviceInitial = {
  /** the automations of the house that scene buttons start */
  dataZelDeviceOnline: [] as ButtonCollection[],
};
export const zelDeviceReducer = slice(zelDeviceInitial, {
  SET_DATA_ZEL_DEVICE_ONLINE: put('dataZelDeviceOnline'),
});

declare module '../app/store' {
  interface RootState {
    link: LinkState;
    zelDevice: typeof zelDeviceInitial;
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function mergeInto(target: Record<string, unknown>, patch: Record<string, unknown>) {
  for (const [key, value] of Object.entries(patch)) {
    if (key === '__proto__') continue;
    const known = target[key];
    target[key] = isRecord(value) ? mergeInto(isRecord(known) ? { ...known } : {}, value) : value;
  }
  return target;
}
/** All patches in one, which later ones overrule. */
export const mergePatches = <T extends object>(
  patches: readonly T[] | Record<string, T> | null | undefined,
): Partial<T> =>
  Object.values(patches ?? {}).reduce(
    (merged, patch) => mergeInto(merged, patch as Record<string, unknown>),
    {} as Record<string, unknown>,
  ) as Partial<T>;

/** The channel with this number of a physical device that is known under this Bluetooth address. */
export const getDeviceByRootID = (
  channel: Numeric,
  rootId: string,
  groups: readonly LinkDeviceGroup[],
  mac: string,
): DeviceRecord | null =>
  groups
    .find(({ name }) => equalVal(name, rootId))
    ?.devices.find(
      (device) =>
        equalVal(device.index_in_root, channel) && equalVal(rootExtraOf(device).mac_bt, mac),
    ) ?? null;

/** Sensors of one sort that drive one channel stand together. One that is told again is told anew. */
function addSensor(groups: SensorLinkGroup[], link: SensorLink): SensorLinkGroup[] {
  const { device, name, gateway, delay, en, t, act1, act2, bat, ver } = link;
  const sensor: LinkedSensorEntry = { id_mac: link.sensor_mac, t, bat, ver, act1, act2 };
  const id = `${device.id}_${t ?? ''}`;
  const known = groups.find((group) => group.id === id);
  // A door sensor can do one thing when it is opened, and another when it is closed.
  const isOther = ({ id_mac, act1: action }: LinkedSensorEntry) =>
    id_mac !== sensor.id_mac || action !== act1;
  const others = known?.sensor_macs.filter(isOther) ?? [];
  const group = { id, name, device, gateway, delay, en, t, sensor_macs: [...others, sensor] };
  return known ? groups.map((one) => (one === known ? group : one)) : [...groups, group];
}

export type SensorRules = Pick<SensorLinkGroup, 'delay' | 'en'>;

const changeSensors = (
  state: LinkState,
  change: (groups: SensorLinkGroup[]) => SensorLinkGroup[],
): LinkState => ({
  ...state,
  listSensorLink: change(state.listSensorLink),
  listLinkSensorFromHS: change(state.listLinkSensorFromHS),
});

const without = <K extends string>(record: Record<K, unknown>, key: Id) =>
  Object.fromEntries(Object.entries(record).filter(([one]) => one !== String(key)));

const add =
  <K extends keyof LinkState>(field: K) =>
  (state: LinkState, { data }: Action): LinkState => ({
    ...state,
    [field]: [...(state[field] as unknown[]), data],
  });
const empty =
  <K extends keyof LinkState>(field: K) =>
  (state: LinkState): LinkState => ({ ...state, [field]: linkInitial[field] });
const remove =
  <K extends keyof LinkState>(field: K) =>
  (state: LinkState, { data }: Action): LinkState => ({
    ...state,
    [field]: (state[field] as { id: Id }[]).filter(({ id }) => !equalVal(id, data?.id ?? data)),
  });
/** Changes the entry with the id that the action names. */
const change =
  <K extends keyof LinkState>(field: K, member: string) =>
  (state: LinkState, { data }: { data: { id: Id; value: unknown } }): LinkState => ({
    ...state,
    [field]: (state[field] as { id: Id }[]).map((entry) =>
      equalVal(entry.id, data.id) ? { ...entry, [member]: data.value } : entry,
    ),
  });

interface PatchAction {
  deviceId: string;
  buttonId: string;
  button: Numeric;
  action: Numeric | null;
}

export const linkDeviceReducer = slice<LinkState>(linkInitial, {
  SET_LIST_LINK_DEVICE: put('listLinkDevice'),
  SET_LIST_DEVICE: put('listDeviceSupport'),
  ADD_LINK_TO_LIST_DEVICE: (state, { data }: { data: SwitchLink }) => ({
    ...state,
    listLink: [...state.listLink.filter(({ id }) => id !== data.id), data],
  }),
  RESET_LINK_TO_LIST_DEVICE: empty('listLink'),
  SET_LIST_GROUP_DEVICE: put('groupDevice'),
  SET_LIST_GROUP_DEVICE_LINK_RADA: put('groupDeviceLinkRada'),
  SET_IS_LINK_SUCCESS: put('isLinkSuccess'),
  SET_DATA_SENSOR_CONFIG: put('dataSensorWaitConfig'),
  ADD_DATA_SENSOR_LINK: (state, { data }: { data: SensorLink }) => ({
    ...state,
    listSensorLink: addSensor(state.listSensorLink, data),
  }),
  RESET_DATA_SENSOR_LINK: empty('listSensorLink'),
  RELOAD_LINK_SENSOR: put('linkSensorReload'),
  SET_LIST_SENSOR_DEVICE: (state, { data }: { data: LinkedSensorWords }) => ({
    ...state,
    listSensorDevice: [...state.listSensorDevice.filter(({ id }) => id !== data.id), data],
  }),
  RESET_LIST_SENSOR_DEVICE: empty('listSensorDevice'),
  SET_LIST_SENSOR_FROM_HS: put('listSensor'),
  ADD_SENSOR_TO_LIST: add('listSensor'),
  REST_LIST_SENSOR: empty('listSensor'),
  SET_STATE_CONNECT_FOR_BLE: put('stateConnectForBle'),
  SET_COUNT_CONNECT_BLE: put('countConnectBle'),
  ADD_LINK_SENSOR_FROM_HS: (state, { data }: { data: SensorLink }) => ({
    ...state,
    listLinkSensorFromHS: addSensor(state.listLinkSensorFromHS, data),
  }),
  RESET_LIST_SENSOR_HS: empty('listLinkSensorFromHS'),
  SET_STATUS_DELETE_SENSOR: put('statusCheckDeleteSensor'),
  SET_STATUS_DELAY_SENSOR: put('statusCheckDelaySensor'),
  SET_STATUS_TIMER_SENSOR: put('statusCheckTimerSensor'),
  SET_ENABLE_DEVICE_BLUETOOTH: put('stateEnableDeviceBluetooth'),
  SET_DATA_INFO_CONNECT: put('dataInfoConnect'),
  REMOVE_INFO_CONNECT: remove('dataInfoConnect'),
  SET_LIST_SENSOR_WITHOUT_HS: put('listSensorLinkWithOutHS'),
  RESET_LIST_SENSOR_WITHOUT_HS: empty('listSensorLinkWithOutHS'),
  SET_LIST_LINK_RADA_OFFLINE: put('listRadaLinkOffline'),
  UPDATE_STATE_DEVICE_IN_LIST_LINK_DEVICE: change('listLinkDevice', 'select'),
  REMOVE_DEVICE_IN_LIST_LINK_DEVICE: remove('listLinkDevice'),
  SET_ACTIVE_LINK_RADA_OFFLINE: change('listRadaLinkOffline', 'active'),
  SET_DETAIL_LINK_RADA_OFFLINE: put('detailLinkRadaOffline'),
  SET_DATA_CHECK_ARRAY_DEVICE_ALLOW_LINK_RADA_OFFLINE: put('arrayCheckAllowLinkRadaOffline'),
  ADD_RESULT_ADD_LINK_RADA_OFFLINE: add('arrayCheckAllowLinkRadaOffline'),
  SET_LIST_ZEL_LINK_SWITCH_FAIL: add('listZelLinkSwitchFail'),
  RESET_LIST_ZEL_LINK_SWITCH_FAIL: empty('listZelLinkSwitchFail'),
  SET_LINK_ZEL_OFFLINE: (state, { data }: { data: string }) =>
    state.listLinkZelOffline.includes(data)
      ? state
      : { ...state, listLinkZelOffline: [...state.listLinkZelOffline, data] },
  RESET_LINK_ZEL_OFFLINE: empty('listLinkZelOffline'),
  SET_STATE_RELOAD: put('stateReload'),
  ADD_DATA_EXTRA_PATCH: (state, { deviceId, buttonId, button, action }: PatchAction) => ({
    ...state,
    patches: {
      ...state.patches,
      [deviceId]: [
        ...(state.patches[deviceId] ?? []),
        { zelLinks: { [buttonId]: { [button]: action } satisfies ButtonActions } },
      ],
    },
  }),
  MERGE_AND_CLEAR_DATA_EXTRA_PATCHES: (state, { deviceId }: { deviceId: string }) => ({
    ...state,
    mergedData: { ...state.mergedData, [deviceId]: mergePatches(state.patches[deviceId]) },
    patches: without(state.patches, deviceId) as LinkState['patches'],
  }),
  CLEAR_DATA_EXTRA_PATCHES: (state, { deviceId }: { deviceId: string }) => ({
    ...state,
    mergedData: without(state.mergedData, deviceId) as LinkState['mergedData'],
    patches: without(state.patches, deviceId) as LinkState['patches'],
  }),
  REMOVE_DATA_EXTRA_PATCH: (state, { deviceId, key }: { deviceId: string; key: number }) => ({
    ...state,
    patches: {
      ...state.patches,
      [deviceId]: (state.patches[deviceId] ?? []).filter((_, index) => index !== key),
    },
  }),
  /** All sensors of a channel. */
  REMOVE_DATA_IN_LIST_SENSOR_LINK: (state, { data }: { data: string }) =>
    changeSensors(state, (groups) => groups.filter(({ device }) => device.id !== data)),
  /** A channel treats its sensors in another way. */
  SET_SENSOR_RULES: (state, { id, rules }: { id: string; rules: SensorRules }) =>
    changeSensors(state, (groups) =>
      groups.map((group) => (group.device.id === id ? { ...group, ...rules } : group)),
    ),
  SET_LIST_LINK_ZEL_R6: put('linkZelR6'),
  RESET_LINK_ZEL_R6: empty('linkZelR6'),
  SET_DATA_CHECK_RADA_LINK_SWITCH_BLE_STATUS: add('arrayCheckAllowLinkRadaOffline'),
  ADD_LINK_RADA_LINK_SWITCH_BLE: add('listRadaLinkSwitchBle'),
  SET_ACTIVE_LINK_RADA_LINK_SWITCH_BLE: change('listRadaLinkSwitchBle', 'active'),
  RESET_LIST_RADA_LINK_SWITCH_BLE: empty('listRadaLinkSwitchBle'),
  SET_LIST_GROUP_DEVICE_RADA_LINK_SWITCH_BLE: put('groupDeviceLinkRadaBle'),
  REMOVE_ITEM_LINK_RADA_SWITCH_BLE: remove('listRadaLinkSwitchBle'),
});

/** A creator of an action that carries one value. */
const telling =
  <T>() =>
  <const Type extends string>(type: Type) =>
  (data: T) => ({ type, data });
/** A creator of an action that says it all by its type. */
const doing =
  <const Type extends string>(type: Type) =>
  () => ({ type });

const devices = telling<DeviceRecord[]>();
const code = telling<number>();
const flag = telling<boolean>();

export const setDataDeviceZelFromServer = telling<ButtonCollection[]>()(
  'SET_DATA_ZEL_DEVICE_ONLINE',
);
export const setDataLinkDevice = devices('SET_LIST_LINK_DEVICE');
export const addLinkToListDevice = telling<SwitchLink>()('ADD_LINK_TO_LIST_DEVICE');
export const resetDataToLinkDevice = doing('RESET_LINK_TO_LIST_DEVICE');
export const setGroupDevice = telling<LinkDeviceGroup[]>()('SET_LIST_GROUP_DEVICE');
export const setGroupDeviceLinkSwitchWithRadaOffline = devices('SET_LIST_GROUP_DEVICE_LINK_RADA');
export const setIsLinkSuccess = code('SET_IS_LINK_SUCCESS');
export const setDataSensorWaitConfig = telling<{ id: string } | null>()('SET_DATA_SENSOR_CONFIG');
export const addDataToListSensorLink = telling<SensorLink>()('ADD_DATA_SENSOR_LINK');
export const resetDataToListSensorLink = doing('RESET_DATA_SENSOR_LINK');
export const removeSensorLink = telling<string>()('REMOVE_DATA_IN_LIST_SENSOR_LINK');
/** What is undefined stays. */
export const setSensorRules = (id: string, { delay, en }: SensorRules) => ({
  type: 'SET_SENSOR_RULES',
  id,
  rules: { ...(delay !== undefined && { delay }), ...(en !== undefined && { en }) },
});
export const setLinkSensorReload = flag('RELOAD_LINK_SENSOR');
export const addToListSensorDevice = telling<LinkedSensorWords>()('SET_LIST_SENSOR_DEVICE');
export const resetListSensorDevice = doing('RESET_LIST_SENSOR_DEVICE');
export const setListSensorDeviceHS = telling<{ id: string }[]>()('SET_LIST_SENSOR_FROM_HS');
export const setStateConnectViaBle = code('SET_STATE_CONNECT_FOR_BLE');
export const setCountConnectBle = code('SET_COUNT_CONNECT_BLE');
export const addLinkSensorFromHS = telling<SensorLink>()('ADD_LINK_SENSOR_FROM_HS');
export const resetLinkSensorFromHS = doing('RESET_LIST_SENSOR_HS');
export const setStatusDeleteSensor = code('SET_STATUS_DELETE_SENSOR');
export const setStatusDelaySensor = code('SET_STATUS_DELAY_SENSOR');
export const setStatusTimerSensor = code('SET_STATUS_TIMER_SENSOR');
export const setStatusDeviceEnableBluetooth = code('SET_ENABLE_DEVICE_BLUETOOTH');
export const setDataLinkSensorWithoutHS = devices('SET_LIST_SENSOR_WITHOUT_HS');
export const setDataLinkRadaOffline = telling<RadarLink[]>()('SET_LIST_LINK_RADA_OFFLINE');
export const setActiveLinkRadaOffline = telling<{ id: Id; value: Numeric }>()(
  'SET_ACTIVE_LINK_RADA_OFFLINE',
);
export const updateValueSelectDevice = telling<{ id: Id; value: unknown }>()(
  'UPDATE_STATE_DEVICE_IN_LIST_LINK_DEVICE',
);
export const removeDeviceSelectDevice = telling<{ id: Id }>()('REMOVE_DEVICE_IN_LIST_LINK_DEVICE');
export const setDetailLinkRadaOffline = telling<RadarLink | null>()('SET_DETAIL_LINK_RADA_OFFLINE');
export const setDataCheckAllowAddRadaOffline = telling<RadarAdmission[]>()(
  'SET_DATA_CHECK_ARRAY_DEVICE_ALLOW_LINK_RADA_OFFLINE',
);
export const setDeviceToListZelLinkSwitchFail = telling<{ deviceName: string; message: string }>()(
  'SET_LIST_ZEL_LINK_SWITCH_FAIL',
);
export const resetListZelLinkSwitchFail = doing('RESET_LIST_ZEL_LINK_SWITCH_FAIL');
export const setLinkZelOffline = telling<string>()('SET_LINK_ZEL_OFFLINE');
export const resetLinkZelOffline = doing('RESET_LINK_ZEL_OFFLINE');
export const setStateReload = flag('SET_STATE_RELOAD');
/** `action` null: the key no longer does anything there. */
export const addDataExtraPatch = (
  deviceId: string,
  channel: Numeric,
  buttonId: string,
  button: Numeric,
  action: Numeric | null,
) => ({ type: 'ADD_DATA_EXTRA_PATCH', deviceId, channel, buttonId, button, action });
export const mergeAndClearDataExtraPatches = (deviceId: string) => ({
  type: 'MERGE_AND_CLEAR_DATA_EXTRA_PATCHES',
  deviceId,
});
export const clearDataExtraPatches = (deviceId: string) => ({
  type: 'CLEAR_DATA_EXTRA_PATCHES',
  deviceId,
});
export const setListLinkZelR6 = telling<LinkState['linkZelR6']>()('SET_LIST_LINK_ZEL_R6');
export const resetLinkZelR6 = doing('RESET_LINK_ZEL_R6');
export const resetDataLinkRadaBle = doing('RESET_LIST_RADA_LINK_SWITCH_BLE');
export const setGroupDeviceLinkSwitchBleWithRada = devices(
  'SET_LIST_GROUP_DEVICE_RADA_LINK_SWITCH_BLE',
);
export const removeItemLinkRadaSwitchBle = telling<Id>()('REMOVE_ITEM_LINK_RADA_SWITCH_BLE');

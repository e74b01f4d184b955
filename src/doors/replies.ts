import { ROOT_TYPE_DOOR_5, ROOT_TYPE_SMART_LOOK } from '../app/constants/kinds';
import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore, type Thunk } from '../app/store';
import { addMeta } from '../device/changes';
import { DeviceStatus } from '../device/DeviceStatus';
import { FunctionCustom } from '../device/FunctionCustom';
import type { DeviceReply, Frame } from '../device/family';
import { firmwareReader } from '../device/firmware';
import {
  getStrengthByType,
  handlerCmd105New,
  hasAnsweredRound,
  setupDeviceStatusAndVersionToUpdate,
} from '../device/info';
import { linkedSensorHeard } from '../device/linkedSensors';
import { getDeviceListByTopicPub } from '../device/lookup';
import { isOwenDevice } from '../device/rights';
import { updateDevice } from '../device/slices/room';
import { bleRemotesTold } from './bleRemotes';
import { DoorNumberCodeMQTT as Codes, DoorMetaKey } from './codes';
import {
  ERROR_CODE_DOOR_SUCCESS,
  handlerErrorDoor,
  handlerErrorRemoteDoor,
  isErrorResponseDoorByCode,
} from './errors';
import { GateMetaKey } from './GateCmd';
import { handlerMacBle, isMacDoNotCare } from './macBle';
import { setGateRf } from './slices';

/** A radio remote that a door or gate has learned. */
export interface RfRemoteEntry {
  serial: Numeric;
  /** 1 while its battery is low */
  vlow?: Numeric;
  name?: string;
}

/** Timings of the buttons on the wall, in ms. */
export interface DebounceTime {
  tmin: number;
  tmax: number;
  twait: number;
  tcheck: number;
}

declare module '../app/records' {
  interface DeviceRecord {
    /** `lock_door` or `unlock_door` */
    lockStatus?: number;
    bell?: unknown;
    open_emergency?: number;
    /** its Bluetooth part is of the newer sort */
    newVer?: boolean;
    debounceTime?: DebounceTime;
    listRf?: RfRemoteEntry[];
    /** one of them needs a new battery */
    isRfPinLow?: boolean;
    /** 2 while the safety lock is on */
    relay_type?: Numeric;
    /** counts the answers about remotes, so that a dialog sees a new one */
    responseRf?: number;
  }
}

const { dispatch } = appStore;
const show = (device: DeviceRecord) => void dispatch(updateDevice(device));

/** Hardware version of the first Bluetooth part that doors had. */
const KEY_VER_HW_OLD_DOOR = '1.0.0';

interface BleVersion {
  sw?: { build?: Numeric };
  hw?: { ver?: string };
}

/** Who the device is over Bluetooth, and what its Bluetooth part runs. */
function bluetoothTold(device: DeviceRecord, frame: Frame) {
  const kind = device.root_type;
  const version = frame.blever as BleVersion | undefined;
  const macble = isMacDoNotCare(frame.mac) ? undefined : handlerMacBle(kind, frame.mac);
  if (macble) {
    const isNew = macble.android !== device.macble?.android;
    device.macble = macble;
    const key = FunctionCustom.isTypeGate(kind) ? GateMetaKey.Gate_MAC : DoorMetaKey.SDR_MAC;
    // Phones that have never heard it find it by what the server keeps.
    if (isNew && isOwenDevice(device) && kind !== ROOT_TYPE_SMART_LOOK)
      void addMeta(device, key, macble.android ?? '');
  }
  device.verBLE = version?.sw?.build ?? (frame.ver as Numeric);
  device.newVer = !!version && version.hw?.ver !== KEY_VER_HW_OLD_DOOR;
  // In most of these frames `ver` is the build of the Bluetooth part.
  const report = kind === ROOT_TYPE_DOOR_5 ? frame : { blever: version };
  firmwareReader()?.updateDeviceVersionFromMqtt(device, report);
  show(device);
}

const withFirst =
  (topic: string, act: (device: DeviceRecord) => void): Thunk =>
  () => {
    const [first] = getDeviceListByTopicPub(topic);
    if (first) act(first);
  };
export const RemoteHandlerInfoSystemBLE = (topic: string, frame: Frame) =>
  withFirst(topic, (device) => bluetoothTold(device, frame));

function networkTold(door: DeviceRecord, frame: Frame) {
  // A door can repeat the bare question before it answers.
  if (Object.keys(frame).length === 1) return;
  hasAnsweredRound(door);
  // Newer doors only tell the address of their Bluetooth part, in bytes.
  if (typeof frame.mac === 'string') door.mac = frame.mac;
  door.ip = frame.ip as string;
  door.ssid = frame.ssid as string;
  door.ssidWifi = door.ssid;
  door.streng = Number(frame.streng);
  door.strength = getStrengthByType(door, door.streng);
  if (frame.emergency !== undefined) door.open_emergency = Number(frame.emergency);
  show(door);
}

function versionTold(door: DeviceRecord, frame: Frame) {
  setupDeviceStatusAndVersionToUpdate(door, frame);
  show(door);
}

/** Newer doors tell all three at once. */
function allTold(door: DeviceRecord, frame: Frame) {
  const { cmd100, cmd102, cmd103 } = handlerCmd105New(frame);
  networkTold(door, cmd100);
  if (frame.blever !== undefined) bluetoothTold(door, cmd103);
  versionTold(door, cmd102);
}

/** `pcn`: how far the door is open; `pcnslot`: how far its slats are apart, above 100 when it cannot tell. */
export const handlerStatusDoor = (door: DeviceRecord, { pcn, pcnslot }: Frame) => {
  if (pcn === undefined || pcnslot === undefined) return;
  const [percent, slot] = [Number(pcn), Number(pcnslot)];
  Object.assign(door, { percent, pcnslot: slot });
  if (percent !== 0) door.value = DeviceStatus.DEVICE_SWITCH_TURN_VALUE_ON;
  else if (slot === 0 || slot > 100) door.value = DeviceStatus.DEVICE_SWITCH_TURN_VALUE_OFF;
  show(door);
};

const set = (door: DeviceRecord, change: Partial<DeviceRecord>) =>
  show(Object.assign(door, change));

const safetyLockTold = (door: DeviceRecord, { relay_type }: Frame) => {
  if (relay_type !== undefined) set(door, { relay_type: relay_type as Numeric });
};
const emergencyTold = (door: DeviceRecord, { emergency }: Frame) => {
  if (emergency !== undefined) set(door, { open_emergency: Number(emergency) });
};

const bellTold = (door: DeviceRecord, frame: Frame) => {
  const code = Number(frame.sdr);
  const isState = code === Codes.lock_bell_door || code === Codes.unlock_bell_door;
  if (isState || frame.stt !== undefined) set(door, { bell: isState ? code : frame.stt });
};

/** Remotes that talk over Bluetooth have error codes of their own. */
function remoteLearned(device: DeviceRecord, { result, serial, vlow }: Frame) {
  device.responseRf = (device.responseRf ?? 0) + 1;
  const isOverBluetooth = FunctionCustom.isTypeDoorNameZELR4(device.root_type);
  const hasFailed = isOverBluetooth
    ? result !== ERROR_CODE_DOOR_SUCCESS
    : isErrorResponseDoorByCode(result);
  if (hasFailed) {
    show(device);
    const text = isOverBluetooth ? handlerErrorRemoteDoor(result) : handlerErrorDoor(result);
    return flashMessageShowError(text);
  }
  const known = device.listRf ?? [];
  // A remote over Bluetooth has an address in its place, which the door tells with its list.
  const isNew = !known.some((remote) => equalVal(remote.serial, serial as Numeric));
  if (serial !== undefined && isNew) device.listRf = [...known, { serial, vlow } as RfRemoteEntry];
  show(device);
  const isRegisterGate =
    FunctionCustom.isTypeGateZov(device.root_type) ||
    FunctionCustom.isTypeGateZovWifi(device.root_type);
  // The person gives it a name now.
  if (isRegisterGate && result === ERROR_CODE_DOOR_SUCCESS) dispatch(setGateRf(String(serial)));
}
export const handlerLearnRf = (topic: string, frame: Frame) =>
  withFirst(topic, (device) => remoteLearned(device, frame));

/** The remotes that it knows now, and whether one of them needs a new battery. */
export const withRemotes = (listRf: RfRemoteEntry[]) => ({
  listRf,
  isRfPinLow: listRf.some(({ vlow }) => !!Number(vlow)),
});

function remotesTold(door: DeviceRecord, frame: Frame) {
  const list = frame.listSerial ?? frame.ls;
  if (!Array.isArray(list)) return;
  const names = new Map((door.listRf ?? []).map((remote) => [String(remote.serial), remote.name]));
  const listRf = list.map((entry: Numeric | RfRemoteEntry) => {
    const remote = typeof entry === 'object' ? entry : { serial: entry };
    return { name: names.get(String(remote.serial)), ...remote };
  });
  set(door, withRemotes(listRf));
}

function timingsTold(door: DeviceRecord, { tmin, tmax, twait, tcheck }: Frame) {
  set(door, { debounceTime: { tmin, tmax, twait, tcheck } as DebounceTime });
}

function remoteRemoved(door: DeviceRecord, { serial, result }: Frame) {
  if (isErrorResponseDoorByCode(result)) return;
  const known = door.listRf ?? [];
  set(door, withRemotes(known.filter((remote) => !equalVal(remote.serial, serial as Numeric))));
}

/** Smoke and stair sensors that drive the door tell it how they are. */
function sensorsTold(_: DeviceRecord, { ids }: Frame) {
  if (!Array.isArray(ids)) return;
  for (const { b, ...sensor } of ids) linkedSensorHeard({ ...sensor, bat: sensor.bat ?? b });
}

const replies: Record<number, (door: DeviceRecord, frame: Frame) => void> = {
  [Codes.open_door]: handlerStatusDoor,
  [Codes.close_door]: handlerStatusDoor,
  [Codes.stop_door]: handlerStatusDoor,
  [Codes.get_height_door]: handlerStatusDoor,
  [Codes.open_door_with_percent]: handlerStatusDoor,
  [Codes.lock_door]: (door) => set(door, { lockStatus: Codes.lock_door }),
  [Codes.unlock_door]: (door) => set(door, { lockStatus: Codes.unlock_door }),
  [Codes.on_bell_door]: bellTold,
  [Codes.off_bell_door]: bellTold,
  [Codes.lock_bell_door]: bellTold,
  [Codes.unlock_bell_door]: bellTold,
  [Codes.status_bell_door]: bellTold,
  [Codes.set_safety_lock]: safetyLockTold,
  [Codes.get_safety_lock]: safetyLockTold,
  [Codes.set_open_emergency]: emergencyTold,
  [Codes.get_debounce_press_button]: timingsTold,
  [Codes.info_wifi_door]: networkTold,
  [Codes.info_wifi_door_auto]: allTold,
  [Codes.info_system_ESP_door]: versionTold,
  [Codes.info_system_BLE_door]: bluetoothTold,
  [Codes.learn_rf]: remoteLearned,
  [Codes.val_learn_rf]: remoteLearned,
  [Codes.remove_rf]: remoteRemoved,
  [Codes.list_rf]: remotesTold,
  [Codes.request_remote_ble]: bleRemotesTold,
  [Codes.result_add_remote_ble]: bleRemotesTold,
  [Codes.delete_remote_ble]: bleRemotesTold,
  [Codes.get_list_remote_ble]: bleRemotesTold,
  [Codes.KEY_GET_LINK_SENSOR]: sensorsTold,
  [Codes.KEY_GET_STATE_SMOKE_SENSOR]: (_, frame) =>
    linkedSensorHeard(frame, Codes.KEY_GET_STATE_SMOKE_SENSOR),
};

/** Takes what a roller door says, whatever road it comes by. */
export const handlerResponseDoor = ({ device, frame }: DeviceReply) =>
  // Behind a gateway some of the codes come under the gateway's key alone; they are the same numbers.
  replies[Number(frame.sdr ?? frame.gateway)]?.(device, frame);

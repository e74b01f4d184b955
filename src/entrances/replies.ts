import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore, type Thunk } from '../app/store';
import { addMeta } from '../device/changes';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import { firmwareReader } from '../device/firmware';
import { kindOf } from '../device/kinds';
import { getDeviceListByTopicPub } from '../device/lookup';
import { isOwenDevice } from '../device/rights';
import { updateDevice } from '../device/slices/room';
import {
  ERROR_CODE_DOOR_SUCCESS,
  handlerErrorDoor,
  handlerErrorRemoteDoor,
  isErrorResponseDoorByCode,
} from './errors';
import { handlerMacBle, isMacDoNotCare, macKeyOf } from './macBle';
import { setGateRf } from './slices';

// What doors and gates say alike: who they are over Bluetooth, and which remotes they know.

/** A radio remote that a door or gate has learned. */
export interface RfRemoteEntry {
  serial: Numeric;
  /** 1 while its battery is low */
  vlow?: Numeric;
  name?: string;
}

declare module '../app/records' {
  interface DeviceRecord {
    /** build of its Bluetooth part */
    verBLE?: Numeric;
    /** its Bluetooth part is of the newer sort */
    newVer?: boolean;
    listRf?: RfRemoteEntry[];
    /** one of them needs a new battery */
    isRfPinLow?: boolean;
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
export function bluetoothTold(device: DeviceRecord, frame: Frame) {
  const kind = device.root_type;
  const version = frame.blever as BleVersion | undefined;
  const macble = isMacDoNotCare(frame.mac) ? undefined : handlerMacBle(kind, frame.mac);
  if (macble) {
    const isNew = macble.android !== device.macble?.android;
    device.macble = macble;
    // Phones that have never heard it find it by what the server keeps.
    if (isNew && isOwenDevice(device) && !FunctionCustom.isTypeSlock(kind))
      void addMeta(device, macKeyOf(kind), macble.android ?? '');
  }
  device.verBLE = version?.sw?.build ?? (frame.ver as Numeric);
  device.newVer = !!version && version.hw?.ver !== KEY_VER_HW_OLD_DOOR;
  // In most of these frames `ver` is the build of the Bluetooth part.
  const report = kindOf(kind)?.tellsMainBuild ? frame : { blever: version };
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

/** Remotes that talk over Bluetooth have error codes of their own. */
export function remoteLearned(device: DeviceRecord, { result, serial, vlow }: Frame) {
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

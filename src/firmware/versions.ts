import {
  TYPE_UPDATE_BLE_VIA_CMD,
  TYPE_UPDATE_BLE_VIA_DFU,
  TYPE_UPDATE_ESP,
  TYPE_UPDATE_ESP_IN_DETAIL_SCREEN,
  TYPE_UPDATE_NONE,
} from '../app/constants/firmware';
import * as kinds from '../app/constants/kinds';
import type { DeviceRecord, Numeric } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { checkOnline } from '../device/DeviceStatus';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import type { FirmwareReader } from '../device/firmware';
import { isDeviceLanChild, isDeviceUpdateViaDfu } from '../device/lan/gateway';
import { getAllDeviceByRoom } from '../device/lookup';
import { isOwenDevice } from '../device/rights';
import { updateDevices } from '../device/slices/room';
import { convertRootTypeToTypeFw, getFwByType } from './catalogue';
import {
  type FirmwareVersionInfo,
  getKeyOfUpdateInfo,
  setDeviceCanUpdate,
  setUpdateInfo,
} from './slices';

// Which firmware a device runs, and whether there is a newer one for it. A device may have two chips with a firmware
// each: the main one, and one for Bluetooth.

/** What one of its chips is and runs. */
export interface FwVersionExtra {
  sw?: { ver?: string; build?: Numeric };
  hw?: { ver?: string; build?: Numeric };
}

declare module '../app/records' {
  interface DeviceRecord {
    espVerExtra?: FwVersionExtra | null;
    bleVerExtra?: FwVersionExtra | null;
    buildVer?: string;
    /** the builds to which the chips can be updated; what they run when there is nothing newer */
    versionToUpdate?: Numeric;
    versionBleToUpdate?: Numeric;
    /** one of `constants/firmware.ts` */
    typeNeedUpdate?: string;
  }
}

/** Sensors and buttons on a battery. Their one chip has its build in `versionBle`. */
const onBattery: ReadonlySet<string> = new Set([
  kinds.ROOT_TYPE_VORN_SMS_V2,
  kinds.ROOT_TYPE_VORN_THS,
  kinds.ROOT_TYPE_VORN_MOS_V2,
  kinds.ROOT_TYPE_VORN_OCS_v2,
  kinds.ROOT_TYPE_STAIR_SENSOR,
  kinds.ROOT_TYPE_ZEL_R6,
]);

/** Under which name the firmware of the Bluetooth chip is released. */
const bluetoothChips: Record<string, string> = {
  [kinds.ROOT_TYPE_DOOR]: kinds.ROOT_TYPE_DOOR_BLE,
  [kinds.ROOT_TYPE_DOOR_3]: kinds.ROOT_TYPE_DOOR_BLE_3,
  [kinds.ROOT_TYPE_DOOR_5]: kinds.ROOT_TYPE_DOOR_BLE_5,
  [kinds.ROOT_TYPE_GATE]: kinds.ROOT_TYPE_GATE_BLE,
  [kinds.ROOT_TYPE_GATE_V2]: kinds.ROOT_TYPE_GATE_BLE_v2,
  [kinds.ROOT_TYPE_WS_GATE]: kinds.ROOT_TYPE_GATE_BLE_v2,
  [kinds.ROOT_TYPE_GATE_ZOV]: kinds.ROOT_TYPE_GATE_ZOV_STM,
  [kinds.ROOT_TYPE_GATE_ZOV_WIFI]: kinds.ROOT_TYPE_GATE_ZOV_STM,
  [kinds.ROOT_TYPE_STAIR_SWITCH]: kinds.ROOT_TYPE_STAIR_SWITCH_BLE,
  [kinds.ROOT_TYPE_GATEWAY_V2]: kinds.ROOT_TYPE_GATEWAY_BLE_V2,
  [kinds.GATEWAY_NEW_ESP_TYPE]: kinds.GATEWAY_NEW_BLE_TYPE,
};

function bluetoothFirmware({ root_type: kind, newVer }: DeviceRecord) {
  if (onBattery.has(kind)) return getFwByType(kind);
  const chip =
    kind === kinds.ROOT_TYPE_DOOR && newVer ? kinds.ROOT_TYPE_DOOR_BLE_2 : bluetoothChips[kind];
  return chip === undefined ? undefined : getFwByType(chip);
}

/** To whom a release is given out so far. */
interface FirmwareRolloutGroup {
  all?: boolean;
  list?: number[];
  /** the first and the last user id */
  from_to?: [number, number];
}

/** A release that names nobody is for nobody. */
export function isUserInListUpdateFun(firmware: FirmwareVersionInfo | undefined): boolean {
  const group = firmware?.user as FirmwareRolloutGroup | undefined;
  if (!group) return false;
  const id = Number.parseInt(String(currentUser()?.id ?? 0), 10);
  const [first = Number.POSITIVE_INFINITY, last = 0] = group.from_to ?? [];
  return group.all === true || !!group.list?.includes(id) || (first <= id && id <= last);
}

/** A newer firmware for one chip. */
interface Offer {
  build: number;
  /** the device must take it */
  isRequired: boolean;
}

function offerFor(
  build: Numeric | undefined,
  firmware: FirmwareVersionInfo | undefined,
): Offer | undefined {
  const newest = Number(firmware?.versionCode);
  if (!(Number(build) > 0 && Number(build) < newest) || !isUserInListUpdateFun(firmware)) return;
  return {
    build: newest,
    isRequired: Number(firmware?.versionSmallerRequiteUpdate) > Number(build),
  };
}

/** Devices that their gateway cannot update by itself. */
const isUpdatedOnOwnScreen = (kind: string) =>
  FunctionCustom.isTypeDoorMesh(kind) ||
  [kinds.ROOT_TYPE_VORN_WSWITCH_v2, kinds.ROOT_TYPE_VORN_WSL].includes(
    convertRootTypeToTypeFw(kind),
  );

function wayOf(device: DeviceRecord, main: Offer | undefined, bluetooth: Offer | undefined) {
  const kind = device.root_type;
  if (main) return isUpdatedOnOwnScreen(kind) ? TYPE_UPDATE_ESP_IN_DETAIL_SCREEN : TYPE_UPDATE_ESP;
  if (!bluetooth) return TYPE_UPDATE_NONE;
  return onBattery.has(kind) || isDeviceUpdateViaDfu(device)
    ? TYPE_UPDATE_BLE_VIA_DFU
    : TYPE_UPDATE_BLE_VIA_CMD;
}

/** Notes in the record what there is for its chips. */
function rate(device: DeviceRecord) {
  if (!appStore.getState().fw.fwRelease) return;
  const { root_type: kind, version, verBLE, versionBle } = device;
  const main = FunctionCustom.isTypeIRChild(kind)
    ? undefined
    : offerFor(version, getFwByType(convertRootTypeToTypeFw(kind)));
  const build = onBattery.has(kind) ? versionBle : verBLE;
  const bluetooth = offerFor(build, bluetoothFirmware(device));
  device.versionToUpdate = main?.build ?? version;
  device.isRequiteUpdateEsp = !!main?.isRequired;
  device.versionBleToUpdate = bluetooth?.build ?? build;
  device.isRequiteUpdateBle = !!bluetooth?.isRequired;
  device.typeNeedUpdate = wayOf(device, main, bluetooth);
  if (!isOwenDevice(device)) return;
  if (device.typeNeedUpdate === TYPE_UPDATE_NONE) note(device.root_id, null);
  else if (checkOnline(device)) note(device.root_id, device);
}

/** by root id, who joins the list of devices to update; null for who leaves it */
const noted = new Map<string, DeviceRecord | null>();

/** A whole house is rated at once: the list changes when that is over. */
function note(rootId: string, device: DeviceRecord | null) {
  if (noted.size === 0) queueMicrotask(changeList);
  noted.set(rootId, device);
}

function changeList() {
  const list = appStore.getState().update.listDeviceCanUpdate;
  const kept = list.filter(({ root_id }) => noted.get(root_id) !== null);
  const known = new Set(kept.map(({ root_id }) => root_id));
  const added = [...noted.values()].filter(
    (device) => device !== null && !known.has(device.root_id),
  );
  noted.clear();
  if (added.length > 0 || kept.length < list.length)
    appStore.dispatch(setDeviceCanUpdate([...kept, ...(added as DeviceRecord[])]));
}

interface DeviceVersionReport {
  /** build of the main firmware */
  ver?: Numeric;
  /** hardware of a device behind a gateway */
  hwver?: Numeric;
  build?: string;
}

/** Newer doors have a bare number there; their family reads it. */
const blockOf = (version: unknown) =>
  typeof version === 'object' && version !== null ? (version as FwVersionExtra) : undefined;

/** Brings into the record what a device tells about its firmware. */
export function updateDeviceVersionFromMqtt(device: DeviceRecord, report: Frame) {
  const { ver, hwver, build } = report as DeviceVersionReport;
  const [espver, blever] = [blockOf(report.espver), blockOf(report.blever)];
  if (Number(ver) > 0) device.version = ver;
  if (isDeviceLanChild(device.root_type)) {
    // It has one chip.
    if (Number(ver) > 0) device.verBLE = ver;
    if (hwver) device.espVerExtra = device.bleVerExtra = { hw: { build: hwver } };
  }
  if (build) device.buildVer = build;
  if (espver) device.espVerExtra = espver;
  if (espver?.sw?.build) device.version = espver.sw.build;
  if (blever) device.bleVerExtra = blever;
  if (blever?.sw?.build) {
    device.verBLE = blever.sw.build;
    if (onBattery.has(device.root_type)) device.versionBle = blever.sw.build;
  }
  rate(device);
}

/** They tell all of it themselves, each time that they are asked. */
const isToldByItself = ({ root_type: kind }: DeviceRecord) =>
  FunctionCustom.isDoorGetInfoFullBy105(kind) ||
  kind === kinds.ROOT_TYPE_SWINPUT ||
  kind === kinds.ROOT_TYPE_SWINPUT_V2;

/** The same from what the server keeps of the device's last report. */
export function updateDeviceVersionFromServer(device: DeviceRecord) {
  let report: Frame | null = null;
  try {
    if (device.fw_extra && !isToldByItself(device)) report = JSON.parse(device.fw_extra);
  } catch {
    // What is known stays.
  }
  updateDeviceVersionFromMqtt(device, report ?? {});
}

/** A device that answers has ended its update, if one was running. */
function updateComplete(device: DeviceRecord) {
  const { listUpdateInfo } = appStore.getState().update;
  if (listUpdateInfo[getKeyOfUpdateInfo(device)]?.isUpdating)
    appStore.dispatch(setUpdateInfo(device, { isUpdating: false }));
}

export const versionReader: FirmwareReader = {
  updateDeviceVersionFromMqtt,
  updateDeviceVersionFromServer,
  updateComplete,
};

/** The house may have come before the list of releases, and a release may be new. */
export function rateAll() {
  const devices = getAllDeviceByRoom(appStore.getState().room.room);
  const changed = devices.filter((device) => {
    const { versionToUpdate, versionBleToUpdate, typeNeedUpdate } = device;
    rate(device);
    return (
      versionToUpdate !== device.versionToUpdate ||
      versionBleToUpdate !== device.versionBleToUpdate ||
      typeNeedUpdate !== device.typeNeedUpdate
    );
  });
  if (changed.length > 0) appStore.dispatch(updateDevices(changed));
}

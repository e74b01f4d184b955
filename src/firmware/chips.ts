import {
  TYPE_UPDATE_BLE_LINK_VIA_CMD,
  TYPE_UPDATE_BLE_VIA_CMD,
  TYPE_UPDATE_BLE_VIA_DFU,
  TYPE_UPDATE_ESP,
  TYPE_UPDATE_ESP_IN_DETAIL_SCREEN,
} from '../app/constants/firmware';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { checkOnline } from '../device/DeviceStatus';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import type { FirmwarePart } from '../device/family';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../device/helpers/abilities';
import { kindOf } from '../device/kinds';
import { isDeviceLanChild, isDeviceLanUpdateViaDfu } from '../device/lan/gateway';
import { getDeviceListByRootID } from '../device/lookup';
import { convertRootTypeToTypeFw, isUserInListUpdateFun } from './catalogue';
import type { FirmwareVersionInfo } from './slices';

/** A switch that is linked with a stair switch over Bluetooth. */
export interface LinkedSwitch {
  id: string;
  ver?: Numeric;
  /** 1 online, 0 offline */
  online?: number;
}

declare module '../app/records' {
  interface DeviceRecord {
    listDeviceLink?: LinkedSwitch[];
    /** it passes new firmware on to what is linked with it */
    isUpdatingDeviceLink?: boolean;
  }
}

// Every chip of a device with a firmware of its own: which image it takes, what it runs, and on which road it is
// reached. What is offered, shown, chosen and sent for a chip all follows from here, so that no chip can get the image
// of another.

export interface Chip {
  part: FirmwarePart;
  /** the name under which its firmware is published */
  image: string;
  /** 0 while nobody knows */
  build: number;
  /** a `TYPE_UPDATE_...` */
  road: string;
}

/** Sensors and buttons on a battery. They tell the build of their one chip as that of its Bluetooth. */
export const hasOneChipOnBattery = ({ root_type: kind }: DeviceRecord) =>
  !!kindOf(kind)?.firmware?.isOnBattery;

/** Is there a hub that passes on what a lock is told? Without it the phone speaks to the lock. */
export const isHeardByHub = (lock: DeviceRecord) =>
  checkOnline(getDeviceListByRootID(extraOf(lock).hubId)[0]);

function roadToMain(device: DeviceRecord): string {
  const kind = device.root_type;
  if (FunctionCustom.isTypeStairSensor(kind)) return TYPE_UPDATE_BLE_VIA_DFU;
  if (FunctionCustom.isTypeSlock(kind))
    return isHeardByHub(device) ? TYPE_UPDATE_BLE_VIA_CMD : TYPE_UPDATE_ESP_IN_DETAIL_SCREEN;
  if (!isDeviceLanChild(kind)) return TYPE_UPDATE_ESP;
  const isForPhone =
    FunctionCustom.isTypeDoorMesh(kind) ||
    kindOf(kind)?.firmware?.isByPhone ||
    isDeviceLanSupportNewCodeUpdateBluetooth(device) ||
    !!extraOf(device).noHS;
  if (isForPhone) return TYPE_UPDATE_ESP_IN_DETAIL_SCREEN;
  return isDeviceLanUpdateViaDfu(kind) ? TYPE_UPDATE_BLE_VIA_DFU : TYPE_UPDATE_BLE_VIA_CMD;
}

/** For Bluetooth, or for the motor of a gate. */
function secondChip({ root_type: kind, verBLE, newVer }: DeviceRecord): Chip | undefined {
  const {
    second: image = '',
    newSecond,
    showsSecond = image !== '',
  } = kindOf(kind)?.firmware ?? {};
  if (!image && !showsSecond) return;
  const chip = { part: 'second', build: Number(verBLE) || 0 } as const;
  if (!newSecond) return { ...chip, image, road: TYPE_UPDATE_BLE_VIA_CMD };
  // The first doors had another circuit, which fetches nothing by itself.
  return newVer
    ? { ...chip, image: newSecond, road: TYPE_UPDATE_BLE_VIA_CMD }
    : { ...chip, image, road: TYPE_UPDATE_BLE_VIA_DFU };
}

/** Stair switches look after further ones, which all run the same. The oldest counts. */
function linkedChip(device: DeviceRecord): Chip | undefined {
  const linked = device.listDeviceLink as { ver?: Numeric }[] | undefined;
  const builds = (linked ?? []).map(({ ver }) => Number(ver)).filter((build) => build > 0);
  const image = kindOf(device.root_type)?.firmware?.linked;
  if (!image || builds.length === 0) return;
  return {
    part: 'linked',
    image,
    build: Math.min(...builds),
    road: TYPE_UPDATE_BLE_LINK_VIA_CMD,
  };
}

/** The chips of a device, the main one first. IR remotes have none: they are what their hub sends. */
export function chipsOf(device: DeviceRecord): Chip[] {
  const { root_type: kind, version, versionBle } = device;
  if (FunctionCustom.isTypeIRChild(kind) || kindOf(kind)?.firmware?.isApart) return [];
  const build = (hasOneChipOnBattery(device) && Number(versionBle)) || Number(version) || 0;
  const main: Chip = {
    part: 'main',
    image: convertRootTypeToTypeFw(kind),
    build,
    road: roadToMain(device),
  };
  return [main, secondChip(device), linkedChip(device)].filter((chip) => chip !== undefined);
}

export const releaseFor = ({ image }: Chip): FirmwareVersionInfo | undefined =>
  appStore.getState().fw.fwRelease?.[image];

/** A newer firmware for a chip, which the signed-in user may have. */
export interface Offer {
  chip: Chip;
  firmware: FirmwareVersionInfo;
  build: number;
  /** the device must take it */
  isRequired: boolean;
}

export function offerFor(chip: Chip): Offer | undefined {
  const firmware = releaseFor(chip);
  const build = Number(firmware?.versionCode);
  if (!firmware || !(chip.build > 0 && chip.build < build) || !isUserInListUpdateFun(firmware))
    return;
  const isRequired = Number(firmware.versionSmallerRequiteUpdate) > chip.build;
  return { chip, firmware, build, isRequired };
}

export const offersFor = (device: DeviceRecord): Offer[] =>
  chipsOf(device)
    .map(offerFor)
    .filter((offer) => offer !== undefined);

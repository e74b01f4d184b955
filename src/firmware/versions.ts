import { TYPE_UPDATE_NONE } from '../app/constants/firmware';
import { GATEWAY_NEW_ESP_TYPE, ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore, inOneGo } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { kindOf } from '../device/kinds';
import { isDeviceLanChild } from '../device/lan/gateway';
import { getAllDeviceByRoom } from '../device/lookup';
import { isOwenDevice } from '../device/rights';
import { updateDevices } from '../device/slices/room';
import { type Chip, hasOneChipOnBattery, offersFor } from './chips';
import { setDeviceCanUpdate } from './slices';
import { versionHeard } from './updates';

// Which firmware a device runs, and whether there is a newer one for it.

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

/** Notes in the record what there is for its chips. */
function rate(device: DeviceRecord) {
  if (!appStore.getState().fw.fwRelease) return;
  const offers = offersFor(device);
  const offerOf = (part: Chip['part']) => offers.find(({ chip }) => chip.part === part);
  const [main, second] = [offerOf('main'), offerOf('second')];
  device.versionToUpdate = main?.build ?? device.version;
  device.isRequiteUpdateEsp = !!main?.isRequired;
  device.versionBleToUpdate = second?.build ?? device.verBLE;
  device.isRequiteUpdateBle = !!second?.isRequired;
  device.typeNeedUpdate = offers[0]?.chip.road ?? TYPE_UPDATE_NONE;
  if (!isOwenDevice(device)) return;
  note(device.root_id, offers.length > 0 ? device : null);
}

/** by root id, who joins the list of devices to update; null for who leaves it */
const noted = new Map<string, DeviceRecord | null>();

/** A whole house is rated at once: the list changes when that is over. */
function note(rootId: string, device: DeviceRecord | null) {
  if (noted.size === 0) queueMicrotask(() => inOneGo(changeList));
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

/** Some tell all of a chip, others only the build of its firmware. */
const blockOf = (told: unknown) =>
  typeof told === 'object' && told !== null ? (told as FwVersionExtra) : undefined;
const buildOf = (told: unknown): Numeric | undefined =>
  blockOf(told)?.sw?.build || (Number(told) > 0 ? (told as Numeric) : undefined);

/** Every report of this code says that the device has just started. */
const hasStarted = (device: DeviceRecord, report: Frame) =>
  [report[device.root_type], report[ROOT_TYPE_GATEWAY]].includes(DeviceCmd.CODE_ESP_ONLINE);

function merge(device: DeviceRecord, report: Frame) {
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
  device.version = buildOf(report.espver) ?? device.version;
  if (blever) device.bleVerExtra = blever;
  device.verBLE = buildOf(report.blever) ?? device.verBLE;
  if (hasOneChipOnBattery(device))
    device.versionBle = buildOf(report.blever) ?? (ver || device.versionBle);
}

/** Brings into the record what a device tells about its firmware. */
export function updateDeviceVersionFromMqtt(device: DeviceRecord, report: Frame) {
  merge(device, report);
  rate(device);
  const isTold = !!(report.ver || report.espver || report.blever);
  versionHeard(device, isTold, isTold && hasStarted(device, report));
}

/** They tell all of it themselves, each time that they are asked. */
const isToldByItself = ({ root_type: kind }: DeviceRecord) =>
  FunctionCustom.isDoorGetInfoFullBy105(kind) || kindOf(kind)?.sort === 'inputModule';

/** The same from what the server keeps of the device's last report. */
export function updateDeviceVersionFromServer(device: DeviceRecord) {
  let report: Frame | null = null;
  try {
    if (device.fw_extra && !isToldByItself(device)) report = JSON.parse(device.fw_extra);
  } catch {
    // What is known stays.
  }
  if (report) merge(device, report);
  // The server keeps that of a gateway's Bluetooth chip apart.
  if (device.root_type === GATEWAY_NEW_ESP_TYPE) device.verBLE ||= device.versionBle;
  rate(device);
}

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

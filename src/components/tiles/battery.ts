import { KEY_ROLE_AGENT } from '../../app/constants/roles';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { getTheme } from '../../app/theme/palette';
import { checkOnline } from '../../device/DeviceStatus';
import { isUserAdmin } from '../../device/rights';

// They stand in the place of a level.
const OFFLINE = 101;
const NOT_REPORTED = 102;
/** percent up to which a battery is low */
const LOW = 20;

const palette = () => getTheme(appStore.getState().theme.name);

/** The level that the record holds, whether or not the device is online. */
function getBatterySensorSmartLock({ battery }: DeviceRecord): number | undefined {
  const level = Number.parseInt(String(battery), 10);
  return level >= 0 ? level : undefined;
}

/** Percent, or 101 for an offline device and 102 for one that reports no level. */
export const getBatterySensor = (device: DeviceRecord): number =>
  checkOnline(device) ? (getBatterySensorSmartLock(device) ?? NOT_REPORTED) : OFFLINE;

/** Nothing good or bad is known of one that has told no level. */
export const isBatteryTold = (device: DeviceRecord): boolean =>
  getBatterySensor(device) !== NOT_REPORTED;

export const isLowBattery = (device: DeviceRecord): boolean => getBatterySensor(device) <= LOW;

/** Name of the icon that shows the level. */
export function getBatteryText(device: DeviceRecord): string {
  const level = getBatterySensor(device);
  if (level >= OFFLINE) return 'battery-off-outline';
  const step = [20, 40, 60, 80].find((limit) => level <= limit);
  return step ? `battery-${step}` : 'battery';
}

export const getColorIconPinSensor = (device: DeviceRecord): string =>
  isLowBattery(device) ? palette().door.red : palette().main;

/** Colour of the line under a sensor's name; `hasBattery` tells whether its battery counts. */
export const getColorSubTileSensor = (device: DeviceRecord, hasBattery: boolean): string =>
  checkOnline(device) && !(hasBattery && isLowBattery(device)) ? palette().main : palette().red;

/** A battery of which nobody has told is neither good nor low. What was told last holds for offline devices too. */
function verdict(device: DeviceRecord, isNamed: boolean): string {
  const level = getBatterySensorSmartLock(device);
  return level === undefined ? translate('unknown') : batteryWords(level <= LOW, isNamed);
}

/** `isNamed` where the word "Battery" stands above already. */
export const batteryWords = (isLow: boolean, isNamed: boolean): string =>
  isNamed
    ? translate(isLow ? 'battery.low' : 'battery.good')
    : translate(isLow ? 'sensorCommon.lowBattery' : 'sensorCommon.goodBattery');

/** A level that is not known is not told as one. */
const percent = (level: number | undefined) =>
  ` (${level === undefined || level >= OFFLINE ? '__' : level}%)`;

const isStaff = () => isUserAdmin(currentUser());
const isStaffOrAgent = () => isStaff() || equalVal(currentUser()?.role_id, KEY_ROLE_AGENT);

export function getOcsBatterySensor(device: DeviceRecord, isNamed = false): string {
  if (!checkOnline(device)) return translate('lostConnect');
  return verdict(device, isNamed) + (isStaff() ? percent(getBatterySensor(device)) : '');
}

export const getOcsBatterySmartLock = (device: DeviceRecord, isNamed = false): string =>
  verdict(device, isNamed) + (isStaffOrAgent() ? percent(getBatterySensorSmartLock(device)) : '');

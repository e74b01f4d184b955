import { LIST_DEVICE_TYPE_ATM_AND_ELECTRIC_METER } from '../../app/constants/kindLists';
import * as kind from '../../app/constants/kinds';
import { CATEGORY_CUSTOM_RF } from '../../app/constants/remotes';
import { chosen } from '../../app/drawings/household';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { checkOnline } from '../../device/DeviceStatus';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { drawn, type ThingPicture } from './drawn';
import { ImageRegistry } from './ImageRegistry';
import { iconDeviceTable, iconDeviceTableOld } from './kinds';

/** A picture of the app, or one that the server keeps. */
export type DeviceSource = ThingPicture | { uri: string };
/** A picture of the app, or the number under which the server keeps one. */
type Choice = ThingPicture | Numeric | null | undefined;

const categoryOf = (device: DeviceRecord) => device.category?.id;

/** What the tables know a record by: its kind, for remotes with their category. */
function iconKey(device: DeviceRecord): string {
  const { root_type: key } = device;
  const isRemote =
    FunctionCustom.isTypeIRChild(key) ||
    (key === kind.ROOT_TYPE_RF_CHILD && equalVal(categoryOf(device), CATEGORY_CUSTOM_RF));
  if (isRemote) return `${key}_${categoryOf(device)}`;
  return FunctionCustom.isTypeDoor(key) ? kind.ROOT_TYPE_DOOR : key;
}

/** What the three channels of a bathroom switch usually switch: lamp, fan and water heater. */
const bathIcons: Partial<Record<string, number>> = { 1: 14, 2: 64, 3: 16 };

/** Records that show an icon that somebody chose, although their kind has a picture. */
function chosenFor(device: DeviceRecord, key: string): Choice {
  const { type, type_user, index_in_root } = device;
  switch (key) {
    case kind.ROOT_TYPE_THIEF:
    case kind.ROOT_TYPE_RADA:
      return type === kind.TYPE_SWITCH ? type_user : null;
    case kind.ROOT_TYPE_WALL_SWITCH_WC:
    case kind.ROOT_TYPE_VORN_SWITCH_WC:
      return type_user || bathIcons[index_in_root];
  }
  if (!FunctionCustom.isTypeFanOem(key) || type !== kind.ROOT_TYPE_IR_WIFI) return null;
  return equalVal(type_user, 1) ? ImageRegistry.fanOEM.icon : type_user;
}

/** LED drivers, and their lamps in the light that they give. */
function ledPicture(device: DeviceRecord): ThingPicture {
  const { iconDled, iconDriverLedTat, iconDledvang, iconDledtrang } = ImageRegistry.driverLed;
  if (device.type !== kind.TYPE_SWITCH) return iconDled;
  const hasIndex = (extraOf(device).index ?? '') !== '';
  if (device.value === 'off' || (hasIndex && !checkOnline(device))) return iconDriverLedTat;
  const isWarm =
    !hasIndex || !device.typeLed || equalVal(device.typeLed, 0) || equalVal(device.typeLed, 2);
  return isWarm ? iconDledvang : iconDledtrang;
}

function choose(device: DeviceRecord): Choice {
  const key = iconKey(device);
  switch (key) {
    case kind.ROOT_TYPE_DRIVER_LED:
    case kind.ROOT_TYPE_DRIVER_LED_FT62:
    case kind.ROOT_TYPE_DALI_MASTER:
      return ledPicture(device);
    case kind.ROOT_TYPE_KNOB_DRIVER_LED:
      if (device.type === kind.TYPE_SWITCH) return device.type_user;
  }
  return chosenFor(device, key) || iconDeviceTable[key] || device.type_user;
}

const chosenPictures = chosen.map(drawn);
/** The app draws the icons that it knows itself: they show the state, and need no network. */
const pictureOfIcon = (icon: number): DeviceSource =>
  chosenPictures[icon - 1] ?? { uri: ApiUrlTable.urlImageByName(`icon_device/${icon}.png`) };

/** Only a whole number names a picture; records may hold any text. */
function sourceOf(choice: Choice, ofIcon = pictureOfIcon): DeviceSource {
  if (typeof choice === 'function') return choice;
  return /^\d+$/.test(String(choice)) ? ofIcon(Number(choice)) : ImageRegistry.iconDeviceDefault;
}

/** The picture of a record: of its kind, or the icon that its user chose. */
export const getIconDeviceSource = (device: DeviceRecord) => sourceOf(choose(device));

/** What the calibration tools show: the device itself more often than what it switches. */
export function getIconDeviceSourceOld(device: DeviceRecord): DeviceSource {
  const key = iconKey(device);
  const choice = chosenFor(device, key) || iconDeviceTableOld[key];
  return sourceOf(choice || ImageRegistry.listOldIcon.iconSwitchDefault);
}

/** The calibration tools' own pictures. */
export function getIconDeviceSourceCalib(device: DeviceRecord): DeviceSource {
  const key = iconKey(device);
  const isMeter =
    FunctionCustom.isTypeElMeter(key) || LIST_DEVICE_TYPE_ATM_AND_ELECTRIC_METER.includes(key);
  return sourceOf(isMeter ? 1 : chosenFor(device, key) || device.type_user, (icon) => ({
    uri: ApiUrlTable.urlImageByNameCalib(`icon_device_${icon}.png`),
  }));
}

/** A device that was found nearby: nobody has chosen an icon for it yet. */
export const getIconDeviceSourceBluetooth = (device: DeviceRecord): DeviceSource =>
  iconDeviceTableOld[iconKey(device)] ?? getIconDeviceSource(device);

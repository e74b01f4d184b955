import * as kind from '../../app/constants/kinds';
import * as remote from '../../app/constants/remotes';
import { devices } from '../../app/drawings/devices';
import type { Drawing } from '../../app/drawings/drawing';
import { chosen } from '../../app/drawings/household';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { checkOnline } from '../../device/DeviceStatus';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { isOf, kindOf } from '../../device/kinds';
import { drawn, type ThingPicture } from './drawn';
import { ImageRegistry } from './ImageRegistry';

declare module '../../app/records' {
  interface DeviceRecord {
    /** the light it gives: `TYPE_LED_..._DLED` */
    typeLed?: Numeric;
  }
}

/** A picture of the app, or one that the server keeps. */
export type DeviceSource = ThingPicture | ServerPicture;

interface ServerPicture {
  uri: string;
  /** what the app draws until the picture is there, or when there is none */
  standIn?: ThingPicture;
}
/** A picture of the app, or the number under which the server keeps one. */
type Choice = ThingPicture | Numeric | null | undefined;

const categoryOf = (device: DeviceRecord) => device.category?.id;

const pictures = new Map<Drawing, ThingPicture>();

/** What a device of this kind looks like. */
export function pictureOf(kind: string | undefined): ThingPicture | undefined {
  const drawing = kindOf(kind)?.picture;
  const picture = drawing && (pictures.get(drawing) ?? drawn(drawing));
  if (drawing && picture) pictures.set(drawing, picture);
  return picture;
}

const ofRemotes: Partial<Record<string | number, ThingPicture>> = {
  [remote.CATEGORY_AC]: drawn(devices.airConditioner),
  [remote.CATEGORY_CUSTOM_AC]: drawn(devices.airConditioner),
  [remote.CATEGORY_TV]: drawn(devices.television),
  [remote.CATEGORY_CUSTOM_TV]: drawn(devices.television),
  [remote.CATEGORY_CUSTOM_USER]: drawn(devices.remote),
};
/** Remotes look like what they are for. */
const pictureOfDevice = (device: DeviceRecord) =>
  FunctionCustom.isTypeIRChild(device.root_type)
    ? ofRemotes[categoryOf(device) ?? '']
    : pictureOf(device.root_type);

/** What the three channels of a bathroom switch usually switch: lamp, fan and water heater. */
const bathIcons: Partial<Record<string, number>> = { 1: 14, 2: 64, 3: 16 };

/** Records that show an icon that somebody chose, although their kind has a picture. */
function chosenFor({ root_type, type, type_user, index_in_root }: DeviceRecord): Choice {
  switch (kindOf(root_type)?.sort) {
    case 'antiTheft':
    case 'radar':
      return type === kind.TYPE_SWITCH ? type_user : null;
    case 'bathroomSwitch':
      return type_user || bathIcons[index_in_root];
    case 'ceilingFan':
    case 'infraredFan':
      if (type !== kind.TYPE_REMOTE_FAN) return null;
      return equalVal(type_user, 1) ? ImageRegistry.fanOEM.icon : type_user;
  }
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

const isLampOrMaster = isOf('lamp', 'daliMaster');
const isKnob = isOf('knob');

function choose(device: DeviceRecord): Choice {
  const { root_type, type, type_user } = device;
  if (isLampOrMaster(root_type)) return ledPicture(device);
  if (isKnob(root_type) && type === kind.TYPE_SWITCH) return type_user;
  const picture = kindOf(root_type)?.hasChosenIcons ? undefined : pictureOfDevice(device);
  return chosenFor(device) || picture || type_user;
}

const chosenPictures = chosen.map(drawn);
/** People know their devices by the icons that the server has always had under these numbers. */
const pictureOfIcon = (icon: number): DeviceSource => ({
  uri: ApiUrlTable.urlImageByName(`icon_device/${icon}.png`),
  standIn: chosenPictures[icon - 1],
});

/** Only a whole number names a picture; records may hold any text. */
function sourceOf(choice: Choice, ofIcon = pictureOfIcon): DeviceSource {
  if (typeof choice === 'function') return choice;
  return /^\d+$/.test(String(choice)) ? ofIcon(Number(choice)) : ImageRegistry.iconDeviceDefault;
}

/** The picture of a record: of its kind, or the icon that its user chose. */
export const getIconDeviceSource = (device: DeviceRecord) => sourceOf(choose(device));

/** What the calibration tools show: the device itself more often than what it switches. */
export const getIconDeviceSourceOld = (device: DeviceRecord): DeviceSource =>
  sourceOf(
    chosenFor(device) || pictureOfDevice(device) || ImageRegistry.listOldIcon.iconSwitchDefault,
  );

/** The calibration tools' own pictures. */
export function getIconDeviceSourceCalib(device: DeviceRecord): DeviceSource {
  const { root_type } = device;
  const isMeter =
    FunctionCustom.isTypeATM(root_type) || FunctionCustom.isTypeElectricMeter(root_type);
  return sourceOf(isMeter ? 1 : chosenFor(device) || device.type_user, (icon) => ({
    uri: ApiUrlTable.urlImageByNameCalib(`icon_device_${icon}.png`),
  }));
}

/** A device that was found nearby: nobody has chosen an icon for it yet. */
export const getIconDeviceSourceBluetooth = (device: DeviceRecord): DeviceSource =>
  pictureOfDevice(device) ?? getIconDeviceSource(device);

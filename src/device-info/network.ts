import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import type { Palette } from '../app/theme/palette';
import { getLevelWifiImgRequireOfDevice } from '../components/pictures/signals';
import { checkOnline } from '../device/DeviceStatus';
import { FunctionCustom } from '../device/FunctionCustom';
import { kindOf } from '../device/kinds';

const isEntrance = (kind: string) =>
  FunctionCustom.isTypeDoor(kind) || FunctionCustom.isTypeGate(kind);

/**
 * Is it in a Wi-Fi network itself? Others reach the cloud through a gateway or a SIM card. Gateways tell of their
 * connections in a section of their own.
 */
export const hasWifi = ({ root_type: kind }: DeviceRecord): boolean =>
  isEntrance(kind)
    ? !FunctionCustom.isTypeGateZov(kind) && !FunctionCustom.isTypeDoorMesh(kind)
    : FunctionCustom.isWifiDevice(kind);

/** Can the house tell it another network? Locks speak to their hub and the phone alone. */
export const canChangeWifi = (device: DeviceRecord): boolean =>
  hasWifi(device) &&
  !FunctionCustom.isTypeSlock(device.root_type) &&
  !FunctionCustom.isTypeTTSlock(device.root_type);

/** The address in the home network, of devices that keep theirs. */
export const addressOf = ({ root_type: kind, ip }: DeviceRecord): string | undefined =>
  !FunctionCustom.isTypeDoor(kind) || kindOf(kind)?.tellsIp ? ip : undefined;

/** How well a device is connected, and with which network. */
export function getWifiImageAndColor(device: DeviceRecord, palette: Palette) {
  const isOnline = checkOnline(device);
  // A clock switch may be reached over Bluetooth alone: its network shows even while it is away from it.
  const hasClock = FunctionCustom.isTypeKestiRtc(device.root_type);
  const network = (!hasClock && device.ssid) || device.ssidWifi;
  return {
    image: getLevelWifiImgRequireOfDevice(device),
    text:
      isOnline || hasClock ? network || translate('infoDevice.noWifi') : translate('lostConnect'),
    color: isOnline ? palette.textSubTitle : palette.red,
  };
}

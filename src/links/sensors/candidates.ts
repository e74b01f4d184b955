import { VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS } from '../../app/constants/doors';
import { ROOT_TYPE_OCS_WIFI } from '../../app/constants/kinds';
import {
  LIST_DEVICE_SUPPORT_LINK,
  LIST_DEVICE_SUPPORT_LINK_SENSOR_DOOR,
  LIST_DEVICE_SUPPORT_LINK_SENSOR_SWITCH,
  LIST_DEVICE_SUPPORT_LINK_SENSOR_SWITCH_2,
  LIST_DEVICE_SUPPORT_LINK_SENSOR_SWITCH_LAN,
  LIST_DEVICE_SUPPORT_LINK_SENSOR_WITHOUT_HS_SWITCH,
  VER_JX_KESTI_MINI_SUPPORT_LINK_SENSOR,
  VER_SWITCH_SUPPORT_LINK_SENSOR_WITHOUT_HS,
  VERSION_SUPPORT_LINK_SENSOR_WITCH_SWITCH,
} from '../../app/constants/links';
import type { DeviceRecord } from '../../app/records';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../../device/helpers';
import { isOwenDevice } from '../../device/rights';
import { rootExtraOf } from '../../device/rootExtra';

// What can be chosen for a link. Only the owner links his devices.

const hasVersion = ({ version }: DeviceRecord, least: number) => Number(version) >= least;

/** Can follow another switch, which knows it by its Bluetooth address. */
export const canFollowSwitch = (device: DeviceRecord): boolean =>
  isOwenDevice(device) &&
  LIST_DEVICE_SUPPORT_LINK.has(device.root_type) &&
  !!rootExtraOf(device).mac_bt;

/** Can be driven by a sensor that it finds near it. */
export function canFindSensors(device: DeviceRecord): boolean {
  const { root_type: kind } = device;
  if (!isOwenDevice(device)) return false;
  if (LIST_DEVICE_SUPPORT_LINK_SENSOR_SWITCH_LAN.has(kind))
    return isDeviceLanSupportNewCodeUpdateBluetooth(device);
  return (
    (LIST_DEVICE_SUPPORT_LINK_SENSOR_SWITCH.has(kind) &&
      hasVersion(device, VERSION_SUPPORT_LINK_SENSOR_WITCH_SWITCH)) ||
    (LIST_DEVICE_SUPPORT_LINK_SENSOR_SWITCH_2.has(kind) &&
      hasVersion(device, VER_JX_KESTI_MINI_SUPPORT_LINK_SENSOR))
  );
}

/** Can be driven by a smoke or door sensor that has no gateway. */
export const canHearSensors = (device: DeviceRecord): boolean =>
  isOwenDevice(device) &&
  LIST_DEVICE_SUPPORT_LINK_SENSOR_WITHOUT_HS_SWITCH.has(device.root_type) &&
  hasVersion(
    device,
    LIST_DEVICE_SUPPORT_LINK_SENSOR_DOOR.has(device.root_type)
      ? VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS
      : VER_SWITCH_SUPPORT_LINK_SENSOR_WITHOUT_HS,
  );

/** A smoke or door sensor without a gateway. */
export const isOpenSensor = (device: DeviceRecord): boolean =>
  isOwenDevice(device) &&
  (device.root_type === ROOT_TYPE_OCS_WIFI ||
    (FunctionCustom.isTypeDeviceSmoke(device.root_type) && !!extraOf(device).noHS));

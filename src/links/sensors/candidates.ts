import type { DeviceRecord } from '../../app/records';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../../device/helpers/abilities';
import { asks, canLink } from '../../device/kinds';
import { isDeviceLan } from '../../device/lan/gateway';
import { isOwenDevice } from '../../device/rights';
import { rootExtraOf } from '../../device/rootExtra';

// What can be chosen for a link. Only the owner links his devices.

/** Can follow another switch, which knows it by its Bluetooth address. */
export const canFollowSwitch = (device: DeviceRecord): boolean =>
  isOwenDevice(device) && canLink(device, 'switches') && !!rootExtraOf(device).mac_bt;

/** Can be driven by a sensor that it finds near it. */
export const canFindSensors = (device: DeviceRecord): boolean =>
  isOwenDevice(device) &&
  canLink(device, 'nearSensors') &&
  // Those behind a gateway are told over their own Bluetooth.
  (!isDeviceLan(device.root_type) || isDeviceLanSupportNewCodeUpdateBluetooth(device));

/** Can be driven by a smoke or door sensor that has no gateway. */
export const canHearSensors = (device: DeviceRecord): boolean =>
  isOwenDevice(device) && canLink(device, 'openSensors');

const isOnWifi = asks(({ sort, road }) => sort === 'doorSensor' && road === 'wifi');
export const isWifiDoorSensor = ({ root_type }: DeviceRecord) => isOnWifi(root_type);
/** A smoke or door sensor without a gateway. */
export const isOpenSensor = (device: DeviceRecord): boolean =>
  isOwenDevice(device) &&
  (isWifiDoorSensor(device) ||
    (FunctionCustom.isTypeDeviceSmoke(device.root_type) && !!extraOf(device).noHS));

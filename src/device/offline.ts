import { CATEGORY_AC } from '../app/constants/remotes';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { checkOnline, DeviceStatus } from './DeviceStatus';
import { extraOf } from './extraOf';
import { FunctionCustom } from './FunctionCustom';
import { isLoneSmokeSensor, isOf, kindOf } from './kinds';

declare module '../app/records' {
  interface DeviceRecord {
    /** 0 off, 1 to 5 the level at which it runs, `SWINGING` */
    num_level_active?: number;
  }
}

const { DEVICE_SWITCH_TURN_VALUE_OFF: OFF } = DeviceStatus;

/** They answer no question and count as online. */
const isAlwaysSilent = (device: DeviceRecord) =>
  FunctionCustom.isTypeSlock(device.root_type) ||
  FunctionCustom.isTypeTTSlock(device.root_type) ||
  isLoneSmokeSensor(device.root_type) ||
  FunctionCustom.isTypeZelWithoutHs(device) ||
  FunctionCustom.isTypeStairSensor(device.root_type);

/**
 * Others know better: the link over Bluetooth, the server that hears Wi-Fi sensors, the first lamp of a LED
 * network that answers for all.
 */
const isToldByOthers = (device: DeviceRecord) =>
  !!device.devicesBle ||
  !!kindOf(device.root_type)?.sleeps ||
  (FunctionCustom.isTypeDriverLedChild(device.root_type) && !equalVal(extraOf(device).index, 0));

const isFan = isOf('fan');
/** Brings into a record that its device did not answer. False when that changes nothing. */
export function showSilence(device: DeviceRecord): boolean {
  if (isAlwaysSilent(device)) {
    if (checkOnline(device)) return false;
    device.status = DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP;
    return true;
  }
  if (device.status === DeviceStatus.DEVICE_OFFLINE || isToldByOthers(device)) return false;
  Object.assign(device, { status: DeviceStatus.DEVICE_OFFLINE, streng: 0, strength: 0 });
  if (isFan(device.root_type)) device.num_level_active = 0;
  if (FunctionCustom.isTypeIRChild(device.root_type)) {
    const category = device.category as { id?: unknown } | undefined;
    if (equalVal(category?.id, CATEGORY_AC)) device.value_state = OFF;
  } else if (!device.value?.startsWith('{')) {
    // A state kept as JSON is the last thing known about the device: it stays.
    device.value = OFF;
  }
  return true;
}

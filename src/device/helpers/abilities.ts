import { KEY_BASIC_PERMISSION, KEY_FULL_PERMISSION } from '../../app/constants/roles';
import { equalVal, isTextEmpty } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { FunctionCustom } from '../FunctionCustom';
import { isOf, kindOf } from '../kinds';
import { isDeviceLan, isDeviceLanChild, isJson } from '../lan/gateway';

type Device = DeviceRecord | null | undefined;

/** What a device can do. */

/** Speaks the newer words of the gateways' devices. */
export function isDeviceLanSupportNewCodeUpdateBluetooth(device: Device): boolean {
  if (!device) return false;
  const { root_type: kind } = device;
  if (FunctionCustom.isTypeZel(kind)) return !FunctionCustom.isTypeZelWithoutHs(device);
  return !!kindOf(kind)?.isOfNewMesh || equalVal(device.isNewBleCode, 1);
}

/** The phone connects to it by itself when it is near. */
export const isSupportControlOffline = (device: Device): boolean =>
  FunctionCustom.isTypeKestiRtc(device?.root_type) || FunctionCustom.isTypeSlock(device?.root_type);
/** Keeps alarms in its own clock. */
export const isSupportAlarmOffline = (device: Device): boolean =>
  FunctionCustom.isTypeRTCAlarmTimer(device?.root_type);

const isStairLed = isOf('stairLed');
/** Alarms at sunrise and sunset. */
export function isSupportSunAlarm({ root_type: kind }: DeviceRecord): boolean {
  if (FunctionCustom.isTypeKestiRtc(kind) || isStairLed(kind)) return false;
  if (FunctionCustom.isTypeGateZov(kind) || FunctionCustom.isTypeGateZovWifi(kind)) return true;
  return FunctionCustom.isTypeSwitch(kind) && !isDeviceLan(kind);
}
export const isSunAlarmType = (type: string): boolean =>
  type === 'alarm_sunrise' || type === 'alarm_sunset';

/** Meters that switch off when current leaks. */
export const isSupportOverEForMater = (device: Device): boolean =>
  FunctionCustom.isTypeElMeter(device?.root_type);

const isRadioRemote = isOf('radioRemote');
/** Can the user be told when the device goes offline? Those behind another device cannot be told apart. */
export function checkShowNotifyDeviceOffline(device: DeviceRecord): boolean {
  const { root_type: kind } = device;
  return !(
    FunctionCustom.isTypeIRChild(kind) ||
    FunctionCustom.isChildRfCenter(kind) ||
    isDeviceLanChild(kind) ||
    isRadioRemote(kind) ||
    FunctionCustom.isThsSensor(kind) ||
    FunctionCustom.isTypeDoorSensor(kind) ||
    FunctionCustom.isDriverLedChild(device)
  );
}

const hasFixedIcon = isOf(
  ...(['antiTheft', 'inputModule', 'stairLed', 'bathroomHeater', 'lamp', 'daliMaster'] as const),
);
/** May the user choose another picture for it? */
export function checkChangeIconDevice({ root_type: kind, type }: DeviceRecord): boolean {
  return (
    FunctionCustom.isTypeSwitch(kind) &&
    !FunctionCustom.isTypeATM(kind) &&
    !FunctionCustom.isTypeElectricMeter(kind) &&
    !FunctionCustom.isTypeFanOem(kind) &&
    !(FunctionCustom.isTypeRada(kind) && type === kind) &&
    !hasFixedIcon(kind)
  );
}

/** True for all but a clock switch that says it has no Wi-Fi. */
export const isDeviceKestiRtcHasWifiConnected = (device: Device): boolean =>
  !FunctionCustom.isTypeKestiRtc(device?.root_type) || !isTextEmpty(device?.ssidWifi);

/** What somebody else may do with the device, in a few words. */
export function getTextPermission({ permission, share_permission }: DeviceRecord): string {
  if (typeof permission === 'string' && isJson(permission) && Array.isArray(JSON.parse(permission)))
    return translate('optionPermissionRoleText');
  if (equalVal(share_permission, KEY_FULL_PERMISSION)) return translate('fullPermission');
  if (equalVal(share_permission, KEY_BASIC_PERMISSION)) return translate('basicPermission');
  return ' ';
}

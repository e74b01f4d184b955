import {
  ROOT_TYPE_CAMERA_2V,
  ROOT_TYPE_FAN_WIFI,
  ROOT_TYPE_HUB_SVX_SLOCK,
  ROOT_TYPE_OCS_WIFI,
  ROOT_TYPE_RADA,
  ROOT_TYPE_RADA_WC,
  ROOT_TYPE_RF_BTN_COLLECTION,
  ROOT_TYPE_RF_DOOR_BELL,
  ROOT_TYPE_RF_SMOKE,
  ROOT_TYPE_RF_SOS_BTN,
  ROOT_TYPE_STAIR_LED_2_LINES,
  ROOT_TYPE_STAIR_SENSOR,
  ROOT_TYPE_SWINPUT,
  ROOT_TYPE_SWINPUT_V2,
  ROOT_TYPE_THIEF,
  ROOT_TYPE_VORN_MOS,
  ROOT_TYPE_VORN_MOS_V2,
} from '../app/constants/kinds';
import { CATEGORY_AC } from '../app/constants/remotes';
import { VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL } from '../app/constants/rfHub';
import {
  KEY_ALL_PERMISSION_ACCEPTED,
  KEY_PERMISSION_ALL_TYPE_ALARM,
  KEY_PERMISSION_CONTROL,
  KEY_PERMISSION_DO_CONDITION_COLLECTION,
  KEY_PERMISSION_NOTIFY_DEVICE_OFFLINE,
  KEY_PERMISSION_SETTING_ADVANCED,
  KEY_PERMISSION_SETTING_BASIC,
  KEY_PERMISSION_VIEW_HISTORY,
  type Permission,
} from '../app/constants/roles';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { isRootTypeIR } from '../device/helpers/remotes';

/** One right that an owner can give with a device. */
export interface PermissionItem {
  id: Permission;
  title: string;
  /** what it means for this kind of device */
  sub?: string;
  isCheck: boolean;
}

const titles: Record<Permission, TextKey> = {
  [KEY_PERMISSION_CONTROL]: 'controlDeviceText',
  [KEY_PERMISSION_ALL_TYPE_ALARM]: 'fullPermissionAlarmText',
  [KEY_PERMISSION_DO_CONDITION_COLLECTION]: 'permissionCollectionText',
  [KEY_PERMISSION_SETTING_BASIC]: 'permissionSettingBasicText',
  [KEY_PERMISSION_SETTING_ADVANCED]: 'permissionSettingAdvancedText',
  [KEY_PERMISSION_VIEW_HISTORY]: 'permissionViewHistoryText',
  [KEY_PERMISSION_NOTIFY_DEVICE_OFFLINE]: 'permissionNotifyDeviceOfflineText',
};

type Line = readonly [id: Permission, sub?: TextKey];

/** In the language of the moment; callers may change the items. */
const list =
  (...lines: Line[]) =>
  (): PermissionItem[] =>
    lines.map(([id, sub]) => ({
      id,
      title: translate(titles[id]),
      sub: sub && translate(sub),
      isCheck: id !== KEY_PERMISSION_NOTIFY_DEVICE_OFFLINE,
    }));

// The lines, in the order in which they are shown and sent.
const control = (sub?: TextKey): Line => [KEY_PERMISSION_CONTROL, sub];
const alarms: Line = [KEY_PERMISSION_ALL_TYPE_ALARM];
const condition: Line = [KEY_PERMISSION_DO_CONDITION_COLLECTION];
const basic = (sub: TextKey = 'subPermissionSettingBasicText'): Line => [
  KEY_PERMISSION_SETTING_BASIC,
  sub,
];
const advanced = (sub: TextKey = 'subPermissionSettingAdvancedOtherText'): Line => [
  KEY_PERMISSION_SETTING_ADVANCED,
  sub,
];
const history: Line = [KEY_PERMISSION_VIEW_HISTORY];
const offline: Line = [KEY_PERMISSION_NOTIFY_DEVICE_OFFLINE];

/** all seven rights */
const whole = (controls: Line, basics: Line, advance: Line) =>
  list(controls, alarms, condition, basics, advance, history, offline);

const turn = control('subPermissionControlSwitchText');
const nameAndIcon = basic('subPermissionSettingBasicSwitchText');
const nameOnly = basic('subPermissionSettingBasicSwitchTextDriverLed');

const getListPermissionSwitch = whole(
  turn,
  nameAndIcon,
  advanced('subPermissionSettingAdvancedSwitchText'),
);
const getListPermissionFanOEM = whole(
  turn,
  nameOnly,
  advanced('subPermissionSettingAdvancedFanOEMText'),
);
const getListPermissionDoor = whole(
  control('subPermissionControlDoorText'),
  basic(),
  advanced('subPermissionSettingAdvancedDoorText'),
);
const getListPermissionGateZov = whole(
  control('subPermissionControlGateZovText'),
  basic('subPermissionSettingBasicGateZovText'),
  advanced(),
);
const getListPermissionATM = whole(turn, basic(), advanced('subPermissionSettingAdvancedATMText'));
const getListPermissionRada = list(
  alarms,
  condition,
  basic(),
  advanced('subPermissionSettingAdvancedRadaText'),
  history,
  offline,
);
const getListPermissionThiefDevice = list(condition, alarms, basic(), advanced(), history, offline);
const getListPermissionTHS = list(condition, basic(), history);
const getListPermissionAcDevice = list(turn, alarms, condition, basic(), advanced(), history);
const getListPermissionCmdAcDevice = list(turn, alarms, basic());
const getListPermissionHSRFSupportTimer = list(
  alarms,
  basic(),
  advanced('subSettingAdvancedHSRF'),
  history,
  offline,
);
const getListPermissionHSRFNoTimer = list(
  basic(),
  advanced('subSettingAdvancedHSRF'),
  history,
  offline,
);
const getListPermissionDoorBell = list(
  condition,
  basic(),
  advanced('subSettingAdvancedDoorBell'),
  history,
);
const getListPermissionButtonSOS = list(condition, basic(), advanced(), history);
const getListPermissionButtonCollection = list(condition, basic(), history);
const getListPermissionRfSmoke = getListPermissionButtonCollection;
const getListPermissionIR = list(basic(), advanced('subPermissionSettingAdvancedIRText'));
const getListPermissionSmartRivoLockDevice = list(control(), basic(), advanced(), offline);
const getListPermissionSmartSLockDevice = list(
  control(),
  condition,
  basic(),
  advanced(),
  history,
  offline,
);
const getListPermissionHubSlock = list(basic(), advanced(), offline);
const getListPermissionStairSensor = getListPermissionButtonSOS;
const getListPermissionSmokeSensor = getListPermissionButtonSOS;
const getListPermissionSmokeSensorNoHs = list(basic(), advanced(), history);
const getListPermissionDoorSensor = getListPermissionButtonCollection;
const getListPermissionDoorSensorWifi = getListPermissionButtonSOS;
const getListPermissionOtherDevice = whole(control(), nameAndIcon, advanced());
const getListPerrmissionDriverLed = whole(
  control(),
  nameOnly,
  advanced('subPermissionSettingAdvancedDriverLedText'),
);
const getListPermissionRadaWC = whole(
  control(),
  nameOnly,
  advanced('subPermissionSettingAdvancedRadaWcText'),
);
const getListPermissionOtherDeviceNoChangeIcon = whole(control(), basic(), advanced());

const isOneOf = (kinds: readonly string[], kind: string) => kinds.includes(kind);

const hasTimers = ({ version }: DeviceRecord) =>
  Number.parseInt(String(version), 10) >= VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL;
const isAirConditioner = ({ category }: DeviceRecord) =>
  equalVal((category as { id?: unknown } | undefined)?.id, CATEGORY_AC);

/** Many kinds are also switches, so the order counts. */
function listOf(device: DeviceRecord): (() => PermissionItem[]) | undefined {
  const { root_type: kind, type } = device;
  const is = FunctionCustom;
  if (kind === ROOT_TYPE_CAMERA_2V) return undefined;
  if (is.isTypeDriverLed(kind)) return getListPerrmissionDriverLed;
  if (isOneOf([ROOT_TYPE_RADA_WC, ROOT_TYPE_STAIR_LED_2_LINES], kind))
    return getListPermissionRadaWC;
  if (is.isTypeATM(kind) || is.isTypeElectricMeter(kind)) return getListPermissionATM;
  if (is.isTypeRada(kind) && type === ROOT_TYPE_RADA) return getListPermissionRada;
  if (kind === ROOT_TYPE_THIEF && type === kind) return getListPermissionThiefDevice;
  if (isRootTypeIR(kind)) return getListPermissionIR;
  if (is.isTypeGateZov(kind) || is.isTypeGate(kind)) return getListPermissionGateZov;
  if (is.isTypeDoor(kind)) return getListPermissionDoor;
  if (is.isTypeIRChild(kind))
    return isAirConditioner(device) ? getListPermissionAcDevice : getListPermissionCmdAcDevice;
  if (is.isTypeHsRf(kind))
    return hasTimers(device) ? getListPermissionHSRFSupportTimer : getListPermissionHSRFNoTimer;
  if (kind === ROOT_TYPE_RF_DOOR_BELL) return getListPermissionDoorBell;
  if (kind === ROOT_TYPE_RF_SOS_BTN) return getListPermissionButtonSOS;
  if (kind === ROOT_TYPE_RF_BTN_COLLECTION) return getListPermissionButtonCollection;
  if (kind === ROOT_TYPE_RF_SMOKE) return getListPermissionRfSmoke;
  if (is.isThsSensor(kind)) return getListPermissionTHS;
  if (kind === ROOT_TYPE_FAN_WIFI) return getListPermissionOtherDevice;
  if (is.isTypeTTSlock(kind)) return getListPermissionSmartRivoLockDevice;
  if (is.isTypeSlock(kind)) return getListPermissionSmartSLockDevice;
  if (kind === ROOT_TYPE_HUB_SVX_SLOCK) return getListPermissionHubSlock;
  if (isOneOf([ROOT_TYPE_STAIR_SENSOR, ROOT_TYPE_VORN_MOS_V2, ROOT_TYPE_VORN_MOS], kind))
    return getListPermissionStairSensor;
  if (is.isTypeDeviceSmoke(kind))
    return extraOf(device).noHS ? getListPermissionSmokeSensorNoHs : getListPermissionSmokeSensor;
  if (is.isTypeZel(kind)) return getListPermissionSmokeSensor;
  if (is.isTypeDoorSensor(kind))
    return kind === ROOT_TYPE_OCS_WIFI
      ? getListPermissionDoorSensorWifi
      : getListPermissionDoorSensor;
  const isInput = isOneOf([ROOT_TYPE_SWINPUT, ROOT_TYPE_SWINPUT_V2], kind);
  if (is.isTypeSwitch(kind) && !is.isTypeBuoy(kind) && !isInput && !is.isTypeFanOem(kind))
    return getListPermissionSwitch;
  if (is.isTypeBlind(kind) || isInput) return getListPermissionOtherDeviceNoChangeIcon;
  return is.isTypeFanOem(kind) ? getListPermissionFanOEM : getListPermissionOtherDevice;
}

/** The rights that can be given with a device; none for kinds that are shared as a whole. */
export const getListPermissionByDevice = (device?: DeviceRecord | null): PermissionItem[] =>
  (device && listOf(device)?.()) ?? [];

/** The rights that are ticked, as they are sent. */
export const getListPermissionChecked = (items: readonly PermissionItem[]): string[] =>
  items.filter(({ isCheck }) => isCheck).map(({ id }) => id);

/** The same, where all of them mean also those that a later version may add. */
export const wholePermission = (items: readonly PermissionItem[]): string[] =>
  items.every(({ isCheck }) => isCheck)
    ? [KEY_ALL_PERMISSION_ACCEPTED]
    : getListPermissionChecked(items);

/** The rights of a device with the given ones ticked. */
export const permissionItemsOf = (device: DeviceRecord, granted: readonly unknown[]) =>
  getListPermissionByDevice(device).map((item) => ({
    ...item,
    isCheck: granted.includes(KEY_ALL_PERMISSION_ACCEPTED) || granted.includes(item.id),
  }));

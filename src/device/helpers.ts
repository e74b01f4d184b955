import {
  COLLECTION_STAIR,
  CONNECT_SWITCH_GATE_ZOV,
  DEFAULT_TYPE,
  KEY_TYPE_SHARE_MULTIPLE_DEVICE_SCREEN,
  TYPE_ACTION,
  TYPE_COLLECTION_STAIR,
  TYPE_COLLECTION_SWITCH_BLIND,
  TYPE_COLLECTION_SWITCH_GATE,
  TYPE_COLLECTION_SWITCH_SENSOR_MOTION,
  TYPE_CONDITION,
  TYPE_SENSOR_LINK,
} from '../app/constants/picker';
import { KEY_BASIC_PERMISSION, KEY_FULL_PERMISSION } from '../app/constants/roles';
import { equalVal, isTextEmpty } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id, Numeric, RoomRecord } from '../app/records';
import { currentHouse } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { extraOf } from './extraOf';
import { FunctionCustom } from './FunctionCustom';
import { isOf, kindOf } from './kinds';
import { getDevicesAtAddress, isDeviceLan, isDeviceLanChild, isJson } from './lan/gateway';
import { getAllDeviceByRoom, getDeviceListByTopicPub } from './lookup';
import { isMemberOfSharedHouse } from './rights';

type Device = DeviceRecord | null | undefined;
type Rooms = readonly RoomRecord[] | null | undefined;

/**
 * What devices can do, how LED drivers form groups, and what pickers offer. Questions about remotes, doors,
 * locks, Bluetooth names, set-up and scenes are answered in `helpers/`.
 */

/** Here the server speaks to a user's apps. */
export const getTopicUserInfo = (userId: Id) => `u/${userId}/info`;

// What a device can do.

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

// LED drivers that share a network key form a group. The one with index 0 is its root: commands go through it.

const allRooms = (): Rooms => appStore.getState().room.room;
const netKeyOf = (device: Device) => extraOf(device).netkey;
const isRoot = (device: DeviceRecord) => equalVal(extraOf(device).index, 0);

/** Keys are kept as texts or as numbers. A device without a key belongs to no group. */
const sharesNet = (netKey: unknown) => (device: DeviceRecord) =>
  !isTextEmpty(netKey) && equalVal(netKeyOf(device), netKey);
const isLedSwitch = (device: DeviceRecord) => FunctionCustom.isTypeSwitchDled(device.root_type);
const isDriverLed = (device: DeviceRecord) => FunctionCustom.isTypeDriverLed(device.root_type);

const isDaliMaster = isOf('daliMaster');
/** The LED switch or driver that commands its group; a driver without a group commands itself. */
export function getDeviceRootByRootChild(rooms: Rooms, child: DeviceRecord): DeviceRecord | null {
  if (isDaliMaster(child.root_type) || isTextEmpty(netKeyOf(child))) return child;
  for (const room of rooms ?? []) {
    const roots = (room.devices ?? []).filter(sharesNet(netKeyOf(child))).filter(isRoot);
    const root = isSwDledInRoom(room, child) ? roots.find(isLedSwitch) : roots[0];
    if (root) return root;
  }
  return null;
}

export const isSwDledInRoom = (room: RoomRecord | null | undefined, device: Device): boolean =>
  (room?.devices ?? []).some((one) => isLedSwitch(one) && sharesNet(netKeyOf(device))(one));
export const hasSwDriverLed = (rooms: Rooms, device: Device): boolean =>
  (rooms ?? []).some((room) => isSwDledInRoom(room, device));

export const getChildLEDDevices = (
  root: Device,
  devices: readonly DeviceRecord[],
): DeviceRecord[] =>
  root && isDriverLed(root)
    ? devices
        .filter(sharesNet(netKeyOf(root)))
        .filter((device) => isDriverLed(device) && !isRoot(device) && device.id !== root.id)
    : [];

/** All drivers of the device's group; a driver without a group is alone. */
export function getListDeviceDriverLedByRoot(device: Device): DeviceRecord[] {
  const rooms = allRooms();
  if (!rooms || !device) return [];
  if (isTextEmpty(netKeyOf(device))) return [device];
  return getAllDeviceByRoom(rooms)
    .filter(sharesNet(netKeyOf(device)))
    .filter(isDriverLed);
}

/** The places that are taken in the device's group. A LED switch counts no switches. */
export const getListIndexByRoot = (rooms: Rooms, device: DeviceRecord): (Numeric | undefined)[] =>
  getAllDeviceByRoom(rooms)
    .filter(sharesNet(netKeyOf(device)))
    .filter((one) => !(isLedSwitch(device) && isLedSwitch(one)))
    .map((one) => extraOf(one).index);

const rootOfNet = (rooms: Rooms, netKey: unknown): DeviceRecord | null =>
  getAllDeviceByRoom(rooms).filter(sharesNet(netKey)).findLast(isRoot) ?? null;
export const getRootDeviceByListLedNew = (rooms: Rooms, device: Device) =>
  rootOfNet(rooms, netKeyOf(device));
export const getRoomIdRootLed = (rooms: Rooms, netKey: Numeric | undefined): Id | null =>
  rootOfNet(rooms, netKey)?.room_id ?? null;

// Looking devices up.

export const getListDeviceByListRootId = (rootIds: readonly string[]): DeviceRecord[] =>
  getAllDeviceByRoom(allRooms()).filter(({ root_id }) => rootIds.includes(root_id));

/** The switches that a stair sensor acts on. */
export const getListDeviceLinkedWithPv41 = (sensorRootId: string): DeviceRecord[] =>
  getAllDeviceByRoom(allRooms()).filter(
    (device) =>
      FunctionCustom.isSwitchSupportLinkStairSensorInApp(device) &&
      (extraOf(device).listPv41Linked as string[] | undefined)?.includes(sensorRootId),
  );

/** All channels of one device behind a gateway. */
export const getDeviceListByAddressLan = (
  rooms: Rooms,
  address: number,
  gateway: DeviceRecord,
): DeviceRecord[] => getDevicesAtAddress(rooms, address, gateway);

export const getDeviceByTopicPubAndIndexInRoot = (
  topicpub: string,
  channel: Numeric,
): DeviceRecord | null =>
  getDeviceListByTopicPub(topicpub).find((device) => equalVal(device.index_in_root, channel)) ??
  null;

// What device pickers and lists offer.

/** Groups whose root is a knob or a DALI master, which is offered itself. */
export const getDriverLedRootNetkeys = (devices: readonly DeviceRecord[]): Set<string> =>
  new Set(
    devices
      .filter((device) => FunctionCustom.isTypeDriverLedRoot(device.root_type))
      .map((device) => String(netKeyOf(device) ?? ''))
      .filter((netKey) => netKey !== ''),
  );

/** Of each group of LED drivers its root. */
export function filterDeviceDriverLed(
  device: DeviceRecord,
  pickerType: string,
  rootNetKeys: ReadonlySet<string>,
): boolean {
  if (pickerType === TYPE_SENSOR_LINK || pickerType === TYPE_COLLECTION_STAIR) return false;
  if (FunctionCustom.isTypeDriverLedRoot(device.root_type)) return true;
  return !rootNetKeys.has(String(netKeyOf(device) ?? '')) && isRoot(device);
}

const restricted: readonly string[] = [
  TYPE_ACTION,
  TYPE_CONDITION,
  COLLECTION_STAIR,
  KEY_TYPE_SHARE_MULTIPLE_DEVICE_SCREEN,
  TYPE_SENSOR_LINK,
  TYPE_COLLECTION_SWITCH_SENSOR_MOTION,
];
const forBlindsAndGates: readonly string[] = [
  TYPE_COLLECTION_SWITCH_BLIND,
  TYPE_COLLECTION_SWITCH_GATE,
  CONNECT_SWITCH_GATE_ZOV,
];

const isBathroomHeater = isOf('bathroomHeater');
/** The devices that a picker of this type offers. */
export function filterListDeviceRoot(
  devices: readonly DeviceRecord[] | null | undefined,
  pickerType: string = DEFAULT_TYPE,
  house: Pick<HouseRecord, 'home_role'> | null = currentHouse(),
): DeviceRecord[] {
  if (!Array.isArray(devices)) return [];
  if (forBlindsAndGates.includes(pickerType))
    return devices.filter(({ root_type }) => !isBathroomHeater(root_type));

  const isGuest = isMemberOfSharedHouse(house);
  const rootNetKeys = getDriverLedRootNetkeys(devices);
  return devices.filter((device) => {
    const { root_type: kind } = device;
    if (isDriverLed(device)) return filterDeviceDriverLed(device, pickerType, rootNetKeys);
    if (extraOf(device).led_swv3) return false;
    if (FunctionCustom.isTypeStairSensor(kind)) return !isGuest && !restricted.includes(pickerType);
    if (FunctionCustom.isTypeZel(kind) && pickerType === TYPE_SENSOR_LINK) return false;
    if (
      FunctionCustom.isTypeZelWithoutHs(device) &&
      (isGuest || pickerType === KEY_TYPE_SHARE_MULTIPLE_DEVICE_SCREEN)
    )
      return false;
    return equalVal(device.is_hidden, 0);
  });
}

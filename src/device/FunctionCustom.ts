import {
  USER_HISTORY_TYPE_CHANGE_HOME_OWNERSHIP,
  USER_HISTORY_TYPE_RECEIVE_DEVICE,
  USER_HISTORY_TYPE_RECEIVE_HOME,
  USER_HISTORY_TYPE_SHARE_DEVICE,
  USER_HISTORY_TYPE_SHARE_HOME,
} from '../app/constants/accountEvents';
import { LOCAL_NAME_KEY } from '../app/constants/bluetooth';
import { VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS } from '../app/constants/doors';
import { LED_CHILD, TYPE_SWITCH } from '../app/constants/kinds';
import { metaKeyPasswordDoor } from '../app/constants/metaKeys';
import * as notice from '../app/constants/notices';
import * as stairLed from '../app/constants/stairLed';
import { equalVal } from '../app/helpers/values';
import type { DeviceMetaEntry, DeviceRecord, RoomRecord } from '../app/records';
import { currentUser } from '../app/session';
import { allKinds, asks, isLoneSmokeSensor, isOf, type KindRow, kindOf } from './kinds';
import { getDevicesAtAddress } from './lan/gateway';

type Kind = string | null | undefined;
type Device = DeviceRecord | null | undefined;
type Rooms = readonly RoomRecord[] | null | undefined;

/** A test for being one of these texts or codes. */
function among<T>(...members: readonly T[]) {
  const known: ReadonlySet<unknown> = new Set(members);
  return (value: T | null | undefined): boolean => known.has(value);
}
const isOnWifi = ({ road }: KindRow) => road === 'wifi';
const isBehindGateway = ({ road }: KindRow) => road === 'gateway';

const holdsOneOf = (text: string | null | undefined, parts: readonly string[]) =>
  parts.some((part) => text?.toUpperCase().includes(part.toUpperCase()));
/** Does a root id, or a name that carries one, hold such a kind? */
const namesOneOf = (isOne: (kind: Kind) => boolean) => (text: Kind) =>
  holdsOneOf(
    text,
    allKinds().flatMap(({ kind: one }) => (isOne(one) ? [one] : [])),
  );

function dataExtraOf(device: Device): Record<string, unknown> {
  const extra: unknown = device?.data_extra;
  if (typeof extra !== 'string') return (extra as Record<string, unknown>) ?? {};
  try {
    return JSON.parse(extra) ?? {};
  } catch {
    return {};
  }
}

const isVersionFrom = (device: Device, version: number) => Number(device?.version) >= version;

/** Root ids, and the names that carry one, end in the device's MAC address. */
const MAC_AT_END = /[0-9A-F]{12}$/i;
const compact = (mac: string) => mac.replace(/:/g, '').toUpperCase();

/** Answers what kind of device something is. A missing kind is of no kind. */
export class FunctionCustom {
  // switches
  static isTypeSwitch = asks((row) => row.isSwitch);
  /** drawn as a switch */
  static isTypeRenderSwitch = asks((row) => row.looksLikeSwitch);
  /** reaches the cloud over its own Wi-Fi */
  static isWifiDevice = asks(isOnWifi);
  static isTypeSim = isOf('simSwitch');
  /** has a clock of its own and is commanded over Bluetooth when it is near */
  static isTypeKestiRtc = isOf('clockSwitch');
  static isBrenaBsSwitch = isOf('basicSwitch');
  static isSwLed = isOf('lampSocket');
  static isTypeShock = asks((row) => row.sort === 'shockSwitch' && isOnWifi(row));
  static isTypeVorn_Swsock = asks((row) => row.sort === 'shockSwitch' && isBehindGateway(row));
  static isTypeWCSwitch = asks((row) => row.sort === 'bathroomSwitch' && isOnWifi(row));
  static isTypeWCLan = asks((row) => row.sort === 'bathroomSwitch' && isBehindGateway(row));
  static isTypeStair = isOf('stairSwitch');
  static isTypeBuoy = isOf('pump');
  static isThief = isOf('antiTheft');
  static isTypeRada = isOf('radar');
  static isSupportLinkSwitchWithDriverLed = asks(({ links }) => links?.lamps);
  static isSupportLinkOfflineRTCSwitch = asks((row) => row.links?.offline && !isBehindGateway(row));
  static isSupportLinkOfflineMeshSwitch = asks((row) => row.links?.offline && isBehindGateway(row));
  static isSupportLinkPV41MeshSwitch = asks(
    (row) => row.links?.stairSensors && isBehindGateway(row),
  );
  static isSupportLinkZelR6SwitchMesh = asks(
    (row) => row.links?.sceneButtons && isBehindGateway(row),
  );
  static isDeviceSwitchSupportCalibCheck = asks(
    ({ isChecked, sort }) => isChecked && sort !== 'shockSwitch',
  );
  static isDeviceShockSwitchSupportCalibCheck = asks(
    ({ isChecked, sort }) => isChecked && sort === 'shockSwitch',
  );

  // breakers and meters
  static isATMDevice = isOf('breaker');
  static isTypeATM = FunctionCustom.isATMDevice;
  static isTypeElMeter = asks(({ sort, canTurn }) => sort === 'meter' && canTurn);
  static isTypeElectricMeter = isOf('meter');

  // lights and fans
  static isTypeDriverLed = isOf('lamp', 'lampSwitch', 'knob', 'daliMaster');
  static isTypeDriverLedChild = isOf('lamp');
  /** always the root of its group */
  static isTypeDriverLedRoot = isOf('knob', 'daliMaster');
  static isTypeCommonDriverLed = isOf('lamp', 'lampSwitch');
  static isTypeSwitchDled = isOf('lampSwitch', 'knob', 'daliMaster');
  static isTypeFanOem = isOf('ceilingFan', 'infraredFan');
  static isTypeFanOemIR = isOf('infraredFan');
  static hasManyActionText = FunctionCustom.isTypeFanOem;
  static hasManyCollectionActionText = isOf('ceilingFan', 'infraredFan', 'bathroomHeater');

  // doors, gates, blinds
  static isTypeDoor = isOf('door');
  /** the door behind a gateway */
  static isTypeDoorMesh = asks((row) => row.sort === 'door' && isBehindGateway(row));
  static isTypeDoorOnlyWifi = asks((row) => row.isWifiOnly);
  /** also answers the newer information request (105) */
  static isDoorGetInfoWifi105 = asks((row) => row.report);
  /** tells its whole state in answer to the newer information request */
  static isDoorGetInfoFullBy105 = asks((row) => row.report === 'whole');
  /** the remotes that its list holds are scene controllers */
  static isTypeDoorNameZELR4 = asks(({ sort, links }) => sort === 'door' && links?.sceneButtons);
  static isTypeGate = isOf('gate', 'wingGate');
  /** the wing gate with a SIM card */
  static isTypeGateZov = asks(({ sort, road }) => sort === 'wingGate' && road === 'sim');
  /** the same gate on Wi-Fi */
  static isTypeGateZovWifi = asks(({ sort, road }) => sort === 'wingGate' && road !== 'sim');
  static isTypeBlind = isOf('blind');
  static isTypeBlindSupportLinkZelR6 = asks(
    ({ sort, links }) => sort === 'blind' && links?.sceneButtons,
  );

  // locks
  /** the maker's own locks */
  static isTypeSlock = isOf('lock');
  /** locks of the TTLock platform */
  static isTypeTTSlock = isOf('platformLock');

  // sensors and scene controllers
  static isTypeDoorSensor = isOf('doorSensor');
  static isThsSensor = isOf('climateSensor');
  static isTypeStairSensor = isOf('stairSensor');
  static isTypeDeviceSmoke = isOf('smokeSensor');
  static isTypeZel = isOf('sceneButton');
  /** can be set up without a gateway; `data_extra.noHS` tells that it was */
  static isTypeSensorWithOutHS = asks((row) => row.worksAlone);
  static isDeviceMeshSupportLinkZel = FunctionCustom.isSupportLinkZelR6SwitchMesh;

  // hubs and what is behind them
  static isGateway = isOf('gateway', 'wifiGateway');
  static isGatewaySupportWifi = isOf('wifiGateway');
  static isTypeHsRf = isOf('radioHub');
  static isChildRfCenter = asks(({ radio }) => radio);
  static isTypeIRChild = isOf('remote');

  // what some kinds of several families have in common
  /** found over Bluetooth by the root id in its name; others by their address */
  static isSupportConnectBluetoothById = asks((row) => row.isFoundById);
  static isUpdateFromBluetooth = asks(({ firmware }) => firmware?.isOverBluetooth);
  /** keeps alarms in its own clock */
  static isTypeRTCAlarmTimer = asks((row) => row.hasClock);
  /** only the owner may set it up again */
  static isNotAllowAnotherUserConfig = asks((row) => row.isOwnersAlone);
  static isTypeShowAlertIcon = asks((row) => row.warns);
  /** a tap on its icon switches nothing */
  static isDeviceDisableTurn = (type: Kind) => !!type && !kindOf(type)?.canTurn;
  /** may be operated by some people at certain hours only */
  static isSupportConfigLimitTimeAlarm = (type: Kind) =>
    FunctionCustom.isTypeDoor(type) || FunctionCustom.isTypeGate(type);

  // questions about one device
  static isDriverLedChild = (device: Device) =>
    FunctionCustom.isTypeDriverLedChild(device?.root_type) &&
    equalVal(dataExtraOf(device).ledRole, LED_CHILD);
  /** a scene controller that was set up without a gateway */
  static isTypeZelWithoutHs = (device: Device) =>
    FunctionCustom.isTypeZel(device?.root_type) && !!dataExtraOf(device).noHS;
  /** can be told to stop or open while it closes */
  static isTypeDoorCollapse = (device: Device) =>
    FunctionCustom.isTypeDoorMesh(device?.root_type) ||
    isVersionFrom(device, kindOf(device?.root_type)?.turnsBackFrom ?? Number.NaN);
  static isTypeDoorSupportOpenPercent = (device: Device) =>
    FunctionCustom.isTypeDoorMesh(device?.root_type) ||
    (FunctionCustom.isDoorGetInfoWifi105(device?.root_type) &&
      FunctionCustom.isTypeDoor(device?.root_type) &&
      isVersionFrom(device, VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS));
  static isTypeDoorSupportLinkZelR6 = (device: Device) =>
    FunctionCustom.isTypeDoorNameZELR4(device?.root_type);
  /** passes on what it says over Bluetooth to those who listen to the broker */
  static isSupportForwardContentToTopicPub = (device: Device) =>
    FunctionCustom.isTypeDoor(device?.root_type) &&
    !FunctionCustom.isTypeDoorOnlyWifi(device?.root_type);
  static isSwitchSupportLinkStairSensorInApp = (device: Device) =>
    !!kindOf(device?.root_type)?.links?.stairSensors;
  static isSwitchSupportLinkTwoElectricMeter = (device: Device) =>
    !!kindOf(device?.root_type)?.links?.meters;

  /** Is the channel offered in the car? Of a radar only its relay. */
  static isDeviceTypesCar(type: Kind, recordType?: string): boolean {
    const { isInCar } = kindOf(type) ?? {};
    return isInCar === 'relay' ? recordType === TYPE_SWITCH : !!isInCar;
  }

  // lists that are not of kinds
  /** entries of the event list that open a screen */
  static typeCanClickNotify = among<unknown>(
    USER_HISTORY_TYPE_SHARE_HOME,
    USER_HISTORY_TYPE_SHARE_DEVICE,
    USER_HISTORY_TYPE_RECEIVE_DEVICE,
    USER_HISTORY_TYPE_CHANGE_HOME_OWNERSHIP,
    USER_HISTORY_TYPE_RECEIVE_HOME,
  );
  /** notices that the home screen shows as banners */
  static listTypeBanner = among<unknown>(
    notice.ADS_NOTIFY,
    notice.HOME_RECEIVED_TRANSFERS,
    notice.HOME_NOT_ACTIVE,
    notice.DEVICE_RECEIVE,
    notice.NOTIFY_DEVICE_UPDATE,
    notice.NOTIFY_SENSOR_UPDATE,
    notice.DEVICES_NEAR_WARRANTY_EXPIRATION,
    notice.INVITE_JOIN_THIEF_TEAM,
    notice.INVITE_JOIN_RF_TEAM,
    notice.NOTIFY_APP_UPDATE,
    notice.DEVICE_SUGGESTION,
  );
  static isStairLedCollectionMode = among<unknown>(
    stairLed.STAIR_LED_ACTION_TURN_ON_LED,
    stairLed.STAIR_LED_ACTION_TURN_OFF_LED,
    stairLed.STAIR_LED_ACTION_SENSOR_TURN_ON,
    stairLed.STAIR_LED_ACTION_CHANGE_COLOR,
    stairLed.STAIR_LED_ACTION_SENSOR_TURN_OFF,
    stairLed.STAIR_LED_ACTION_SELECT_COLOR,
    stairLed.STAIR_LED_ACTION_BASIC_MODE,
    stairLed.STAIR_LED_ACTION_LATE_NIGHT_MODE,
    stairLed.STAIR_LED_ACTION_ALL_LIGHT,
    stairLed.STAIR_LED_ACTION_METEOR_MODE,
    stairLed.STAIR_LED_ACTION_RAINBOW_MODE,
    stairLed.STAIR_LED_ACTION_SECTION_LIGHT_MODE,
    stairLed.STAIR_LED_ACTION_BACKGROUND_LIGHT_MODE,
    stairLed.STAIR_LED_ACTION_FIREFLY_MODE,
    stairLed.STAIR_LED_ACTION_WAVE_CRASH_MODE,
    stairLed.STAIR_LED_ACTION_METEOR_RAIN,
    stairLed.STAIR_LED_ACTION_RANDOM_MODE,
    stairLed.STAIR_LED_ACTION_WALK_IN,
    stairLed.STAIR_LED_ACTION_WALK_OUT,
  );

  // names that devices advertise over Bluetooth, and root ids
  static isTypeDriverLedByRootId = namesOneOf(FunctionCustom.isTypeDriverLed);
  static isTypeSwitchDriverLedByRootId = namesOneOf(FunctionCustom.isTypeSwitchDled);
  static isIncludeGetInfoZel = (name: Kind) => holdsOneOf(name, [LOCAL_NAME_KEY.ZEL_R6]);
  static isIncludeGetInfoZelWithRootID = (name: Kind) =>
    FunctionCustom.isIncludeGetInfoZel(name) && MAC_AT_END.test(name ?? '');
  static isIncludeGetInfoStairSensor = (name: Kind) =>
    holdsOneOf(name, [LOCAL_NAME_KEY.STAIR_SENSOR]) ||
    namesOneOf(FunctionCustom.isTypeStairSensor)(name);
  static isSensorWithoutHSCheckByRootId = (nameOrRootId: Kind) =>
    holdsOneOf(nameOrRootId, [LOCAL_NAME_KEY.SMSV2]) || namesOneOf(isLoneSmokeSensor)(nameOrRootId);

  /** "01:23:45:67:89:AB", or an empty text when the id holds no address. */
  static getMacAddressByRootID = (rootId: Kind): string =>
    rootId?.match(MAC_AT_END)?.[0].toUpperCase().match(/../g)?.join(':') ?? '';
  /** Scene controllers are mesh devices, whose id is their address. */
  static getRootIdZelR6FromMac = (mac: string) => compact(mac);
  /** The count stands between two separators: "wallsw3_2_...". Without it the device has one button. */
  static getNumBtnByRootId = (nameOrRootId: Kind): number => {
    const count = nameOrRootId?.match(/[-_](\d)(?=[-_])/)?.[1];
    const known = allKinds().find(({ kind, keys }) => keys && nameOrRootId?.includes(kind));
    return Number(count) || known?.keys || 1;
  };
  static getNumButtonCollection = (type: Kind): number => kindOf(type)?.keys ?? 0;

  // looking into rooms and records
  /** The last device with this address in its root id or in one of its fields; false without an address. */
  static getDeviceByMacAddress(mac: string | null | undefined, rooms: Rooms, _caller?: unknown) {
    if (!mac) return false;
    const inRootId = compact(mac);
    const devices = (rooms ?? []).flatMap((room) => room.devices ?? []);
    return (
      devices.findLast(
        (device) =>
          device.root_id?.includes(inRootId) ||
          device.mac === mac ||
          device.mac_bt === mac ||
          device.root_extra?.includes(mac),
      ) ?? null
    );
  }
  static hasDeviceByMac = (rooms: Rooms, mac: string) =>
    !!FunctionCustom.getDeviceByMacAddress(mac, rooms);
  static getDeviceByAddressLan = (rooms: Rooms, address: number, gateway: DeviceRecord) =>
    getDevicesAtAddress(rooms, address, gateway)[0] ?? null;

  static isExitsMetaByMetaKey = (metaKey: string, device: Device) =>
    FunctionCustom.getPositionMetaData(metaKey, device) >= 0;
  static getPositionMetaData = (metaKey: string, device: Device): number =>
    device?.meta?.findIndex((entry) => entry.meta_key === metaKey) ?? -1;
  /** The entry with the signed-in person's password for this door. */
  static getPasswordDoorByUserID(device: DeviceRecord): DeviceMetaEntry | undefined {
    const key = metaKeyPasswordDoor(currentUser()?.id ?? '', device.id);
    return device.meta?.find((entry) => entry.meta_key === key);
  }
}

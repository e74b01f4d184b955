import {
  USER_HISTORY_TYPE_CHANGE_HOME_OWNERSHIP,
  USER_HISTORY_TYPE_RECEIVE_DEVICE,
  USER_HISTORY_TYPE_RECEIVE_HOME,
  USER_HISTORY_TYPE_SHARE_DEVICE,
  USER_HISTORY_TYPE_SHARE_HOME,
} from '../app/constants/accountEvents';
import { LOCAL_NAME_KEY } from '../app/constants/bluetooth';
import {
  VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS,
  VERSION_SUPPORT_ACTIVITY_WHILE_COLLAPSE,
} from '../app/constants/doors';
import {
  LIST_ROOT_TYPE_GATEWAY,
  LIST_SWITCH_LINKED_PV41_IN_APP,
  LIST_THS_VORN_LAN,
  LIST_TYPE_VORN_SWITCH_LAN,
} from '../app/constants/kindLists';
import * as kind from '../app/constants/kinds';
import { metaKeyPasswordDoor } from '../app/constants/metaKeys';
import * as notice from '../app/constants/notices';
import * as stairLed from '../app/constants/stairLed';
import { equalVal } from '../app/helpers/values';
import type { DeviceMetaEntry, DeviceRecord, RoomRecord } from '../app/records';
import { currentUser } from '../app/session';
import { getDevicesAtAddress } from './lan/gateway';

type Kind = string | null | undefined;
type Device = DeviceRecord | null | undefined;
type Rooms = readonly RoomRecord[] | null | undefined;

/** A test for being one of these texts or codes. */
function among<T>(...members: readonly T[]) {
  const known: ReadonlySet<unknown> = new Set(members);
  return (value: T | null | undefined): boolean => known.has(value);
}
const without = (list: readonly string[], ...left: readonly string[]) =>
  list.filter((member) => !left.includes(member));

/** all that is shown and settled like a switch */
const switches = [
  kind.ROOT_TYPE_WALL_SWITCH,
  kind.ROOT_TYPE_WALL_SWITCH_BRENA,
  kind.ROOT_TYPE_PEMU_SWITCH,
  kind.ROOT_TYPE_KESTI_SWITCH,
  kind.ROOT_TYPE_KESTI_SWITCH_V2,
  kind.ROOT_TYPE_KESTI_SWITCH_V3,
  kind.ROOT_TYPE_SW_MINI,
  kind.ROOT_TYPE_SW_MINI_V2,
  kind.ROOT_TYPE_SWINPUT,
  kind.ROOT_TYPE_SWINPUT_V2,
  kind.ROOT_TYPE_SOCKET_SWITCH,
  kind.ROOT_TYPE_SOCKET_SWITCH_V2,
  kind.ROOT_TYPE_JX_02,
  kind.ROOT_TYPE_SIM_SWITCH,
  kind.ROOT_TYPE_SIM_SWITCH_V2,
  kind.ROOT_TYPE_SIM_SWITCH_V3,
  kind.ROOT_TYPE_VORN_WSWITCH,
  kind.ROOT_TYPE_VORN_WS_MESH,
  kind.ROOT_TYPE_VORN_WSL,
  kind.ROOT_TYPE_VORN_WSWITCH_QDR,
  kind.ROOT_TYPE_WALL_SWITCH_V2,
  kind.ROOT_TYPE_WALL_SWITCH_V3,
  kind.ROOT_TYPE_SWITCH_WSM,
  kind.ROOT_TYPE_WALL_SWITCH_WC,
  kind.ROOT_TYPE_VORN_SWITCH_WC,
  kind.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
  kind.ROOT_TYPE_SWSHOCK,
  kind.ROOT_TYPE_SWSHOCK_V2,
  kind.ROOT_TYPE_SWSHOCK_ZOV,
  kind.ROOT_TYPE_SWSHOCK_V2_ZOV,
  kind.ROOT_TYPE_VORN_SWSHOCK,
  kind.ROOT_TYPE_BRENA_BS,
  kind.ROOT_TYPE_BRENA_BS_V2,
  kind.ROOT_TYPE_SW_LED,
  kind.ROOT_TYPE_SW_LED_V2,
  kind.ROOT_TYPE_DRIVER_LED,
  kind.ROOT_TYPE_DALI_MASTER,
  kind.ROOT_TYPE_KNOB_DRIVER_LED,
  kind.ROOT_TYPE_ATM_SWITCH,
  kind.ROOT_TYPE_ATM_SWITCH_V2,
  kind.ROOT_TYPE_ATM_WIFI_V3,
  kind.ROOT_TYPE_ELECTRIC_METER,
  kind.ROOT_TYPE_ELECTRIC_K_METER,
  kind.ROOT_TYPE_ATM_FPH_SWITCH,
  kind.ROOT_TYPE_STAIR_SWITCH,
  kind.ROOT_TYPE_THIEF,
  kind.ROOT_TYPE_BUOY,
  kind.ROOT_TYPE_KESTI_SWITCH_RTC,
  kind.ROOT_TYPE_RADA,
  kind.ROOT_TYPE_RADA_WC,
  kind.ROOT_TYPE_FENAR_LED,
  kind.ROOT_TYPE_FAN_WIFI,
  kind.ROOT_TYPE_FAN_OEM_AC,
  kind.ROOT_TYPE_FAN_OEM_DC,
  kind.ROOT_TYPE_FAN_OEM_IR,
  kind.ROOT_TYPE_STAIR_LED_2_LINES,
];
const wifiDoors = [
  kind.ROOT_TYPE_DOOR,
  kind.ROOT_TYPE_DOOR_3,
  kind.ROOT_TYPE_DOOR_4,
  kind.ROOT_TYPE_DOOR_5,
  kind.ROOT_TYPE_DOOR_6,
  kind.ROOT_TYPE_DOOR_7,
  kind.ROOT_TYPE_DOOR_8,
  kind.ROOT_TYPE_DOOR_9,
  kind.ROOT_TYPE_DOOR_10,
  kind.ROOT_TYPE_DOOR_12,
];
const doors = [...wifiDoors, kind.ROOT_TYPE_DOOR_2];
/** doors whose remotes are paired over Bluetooth */
const doorsWithBleRemotes = [
  kind.ROOT_TYPE_DOOR_4,
  kind.ROOT_TYPE_DOOR_6,
  kind.ROOT_TYPE_DOOR_8,
  kind.ROOT_TYPE_DOOR_9,
  kind.ROOT_TYPE_DOOR_10,
  kind.ROOT_TYPE_DOOR_12,
];
const doorsWithCollapse = among<string>(
  kind.ROOT_TYPE_DOOR_7,
  kind.ROOT_TYPE_DOOR_8,
  kind.ROOT_TYPE_DOOR_9,
  kind.ROOT_TYPE_DOOR_10,
  kind.ROOT_TYPE_DOOR_12,
);
const gates = [kind.ROOT_TYPE_GATE, kind.ROOT_TYPE_GATE_V2, kind.ROOT_TYPE_WS_GATE];
const gatesZov = [kind.ROOT_TYPE_GATE_ZOV, kind.ROOT_TYPE_GATE_ZOV_WIFI];
const driverLeds = [
  kind.ROOT_TYPE_DRIVER_LED,
  kind.ROOT_TYPE_SW_DRIVER_LED,
  kind.ROOT_TYPE_KNOB_DRIVER_LED,
  kind.ROOT_TYPE_DALI_MASTER,
  kind.ROOT_TYPE_DRIVER_LED_FT62,
];
const ledSwitches = [
  kind.ROOT_TYPE_SW_DRIVER_LED,
  kind.ROOT_TYPE_KNOB_DRIVER_LED,
  kind.ROOT_TYPE_DALI_MASTER,
];
const fansOem = [kind.ROOT_TYPE_FAN_OEM_AC, kind.ROOT_TYPE_FAN_OEM_DC, kind.ROOT_TYPE_FAN_OEM_IR];

const isSwitchOfCar = among(
  ...without(
    switches,
    kind.ROOT_TYPE_VORN_WSWITCH,
    kind.ROOT_TYPE_VORN_WS_MESH,
    kind.ROOT_TYPE_VORN_WSL,
    kind.ROOT_TYPE_VORN_WSWITCH_QDR,
    kind.ROOT_TYPE_VORN_SWITCH_WC,
    kind.ROOT_TYPE_VORN_SWSHOCK,
    kind.ROOT_TYPE_DALI_MASTER,
    kind.ROOT_TYPE_KNOB_DRIVER_LED,
    kind.ROOT_TYPE_ATM_SWITCH,
    kind.ROOT_TYPE_ATM_SWITCH_V2,
    kind.ROOT_TYPE_ATM_WIFI_V3,
    kind.ROOT_TYPE_ELECTRIC_METER,
    kind.ROOT_TYPE_ELECTRIC_K_METER,
    kind.ROOT_TYPE_ATM_FPH_SWITCH,
    kind.ROOT_TYPE_THIEF,
    kind.ROOT_TYPE_BUOY,
    kind.ROOT_TYPE_RADA_WC,
    kind.ROOT_TYPE_STAIR_LED_2_LINES,
  ),
  ...without(doors, kind.ROOT_TYPE_DOOR),
  ...gates,
  ...gatesZov,
);
const isLinkedWithTwoMeters = among(
  ...without(
    switches,
    kind.ROOT_TYPE_DRIVER_LED,
    kind.ROOT_TYPE_DALI_MASTER,
    kind.ROOT_TYPE_KNOB_DRIVER_LED,
    kind.ROOT_TYPE_ATM_SWITCH,
    kind.ROOT_TYPE_ATM_SWITCH_V2,
    kind.ROOT_TYPE_ATM_WIFI_V3,
    kind.ROOT_TYPE_ELECTRIC_METER,
    kind.ROOT_TYPE_ELECTRIC_K_METER,
    kind.ROOT_TYPE_ATM_FPH_SWITCH,
    kind.ROOT_TYPE_STAIR_SWITCH,
    kind.ROOT_TYPE_THIEF,
    kind.ROOT_TYPE_BUOY,
    kind.ROOT_TYPE_RADA,
    kind.ROOT_TYPE_RADA_WC,
    kind.ROOT_TYPE_FENAR_LED,
    kind.ROOT_TYPE_FAN_WIFI,
    kind.ROOT_TYPE_FAN_OEM_AC,
    kind.ROOT_TYPE_FAN_OEM_DC,
    kind.ROOT_TYPE_FAN_OEM_IR,
    kind.ROOT_TYPE_STAIR_LED_2_LINES,
  ),
);

const holdsOneOf = (text: string | null | undefined, parts: readonly string[]) =>
  parts.some((part) => text?.toUpperCase().includes(part.toUpperCase()));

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

/** How many keys the scene buttons have. */
const buttons: Record<string, number> = {
  [kind.ROOT_TYPE_ZEL_R6]: 6,
  [kind.ROOT_TYPE_RF_BTN_COLLECTION]: 3,
  [kind.ROOT_TYPE_RF_REMOTE]: 3,
};

/** Answers what kind of device something is. A missing kind is of no kind. */
export class FunctionCustom {
  // switches
  static isTypeSwitch = among(...switches);
  /** drawn as a switch */
  static isTypeRenderSwitch = among(
    ...without(
      switches,
      kind.ROOT_TYPE_VORN_WS_MESH,
      kind.ROOT_TYPE_VORN_WSL,
      kind.ROOT_TYPE_SWITCH_WSM,
      kind.ROOT_TYPE_DALI_MASTER,
      kind.ROOT_TYPE_KNOB_DRIVER_LED,
      kind.ROOT_TYPE_ATM_SWITCH,
      kind.ROOT_TYPE_ATM_SWITCH_V2,
      kind.ROOT_TYPE_ATM_WIFI_V3,
      kind.ROOT_TYPE_ELECTRIC_METER,
      kind.ROOT_TYPE_ELECTRIC_K_METER,
      kind.ROOT_TYPE_ATM_FPH_SWITCH,
      kind.ROOT_TYPE_THIEF,
      kind.ROOT_TYPE_RADA,
      kind.ROOT_TYPE_RADA_WC,
      kind.ROOT_TYPE_FAN_WIFI,
      kind.ROOT_TYPE_FAN_OEM_AC,
      kind.ROOT_TYPE_FAN_OEM_DC,
      kind.ROOT_TYPE_FAN_OEM_IR,
      kind.ROOT_TYPE_STAIR_LED_2_LINES,
    ),
  );
  /** reaches the cloud over its own Wi-Fi */
  static isWifiDevice = among(
    ...without(
      switches,
      kind.ROOT_TYPE_SIM_SWITCH,
      kind.ROOT_TYPE_SIM_SWITCH_V2,
      kind.ROOT_TYPE_SIM_SWITCH_V3,
      kind.ROOT_TYPE_VORN_WSWITCH,
      kind.ROOT_TYPE_VORN_WS_MESH,
      kind.ROOT_TYPE_VORN_WSL,
      kind.ROOT_TYPE_VORN_WSWITCH_QDR,
      kind.ROOT_TYPE_VORN_SWITCH_WC,
      kind.ROOT_TYPE_VORN_SWSHOCK,
      kind.ROOT_TYPE_KNOB_DRIVER_LED,
    ),
    ...wifiDoors,
    ...gates,
    kind.ROOT_TYPE_IR_WIFI,
    kind.ROOT_TYPE_IR_WIFI_V2,
    kind.ROOT_TYPE_BLIND,
    kind.ROOT_TYPE_BLIND_V2,
    kind.ROOT_TYPE_BLIND_V3,
    kind.ROOT_TYPE_CURTAIN_CONTROLLER,
    kind.ROOT_TYPE_SMART_LOOK,
    kind.ROOT_TYPE_SMART_RIVOLOCK,
    kind.ROOT_TYPE_THS_WIFI,
    kind.ROOT_TYPE_OCS_WIFI,
    kind.ROOT_TYPE_HUB_SVX_SLOCK,
    kind.ROOT_TYPE_HS_RF,
  );
  static isTypeSim = among(
    kind.ROOT_TYPE_SIM_SWITCH,
    kind.ROOT_TYPE_SIM_SWITCH_V2,
    kind.ROOT_TYPE_SIM_SWITCH_V3,
  );
  /** has a clock of its own and is commanded over Bluetooth when it is near */
  static isTypeKestiRtc = among(kind.ROOT_TYPE_KESTI_SWITCH_RTC);
  static isBrenaBsSwitch = among(kind.ROOT_TYPE_BRENA_BS, kind.ROOT_TYPE_BRENA_BS_V2);
  static isSwLed = among(kind.ROOT_TYPE_SW_LED, kind.ROOT_TYPE_SW_LED_V2);
  static isTypeShock = among(
    kind.ROOT_TYPE_SWSHOCK,
    kind.ROOT_TYPE_SWSHOCK_V2,
    kind.ROOT_TYPE_SWSHOCK_ZOV,
    kind.ROOT_TYPE_SWSHOCK_V2_ZOV,
  );
  static isTypeVorn_Swsock = among(kind.ROOT_TYPE_VORN_SWSHOCK);
  static isTypeWCSwitch = among(kind.ROOT_TYPE_WALL_SWITCH_WC);
  static isTypeWCLan = among(kind.ROOT_TYPE_VORN_SWITCH_WC);
  static isTypeStair = among(
    kind.ROOT_TYPE_STAIR_SWITCH,
    kind.ROOT_TYPE_SWSTAIR,
    kind.ROOT_TYPE_SW_STAIR_SWITCH,
  );
  static isTypeBuoy = among(kind.ROOT_TYPE_BUOY);
  static isThief = among(kind.ROOT_TYPE_THIEF);
  static isTypeRada = among<string>(kind.ROOT_TYPE_RADA);
  static isSupportLinkSwitchWithDriverLed = among(kind.ROOT_TYPE_WALL_SWITCH_V3);
  static isSupportLinkOfflineRTCSwitch = among(
    kind.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
    kind.ROOT_TYPE_SW_STAIR_SWITCH,
    kind.ROOT_TYPE_WALL_SWITCH_V3,
    kind.ROOT_TYPE_WALL_SWITCH_WC,
  );
  static isSupportLinkOfflineMeshSwitch = among(
    kind.ROOT_TYPE_VORN_SWITCH_WC,
    kind.ROOT_TYPE_VORN_WSWITCH,
    kind.ROOT_TYPE_VORN_WSWITCH_v2,
    kind.ROOT_TYPE_VORN_WSWITCH_QDR,
  );
  static isSupportLinkPV41MeshSwitch = among(kind.ROOT_TYPE_VORN_WSWITCH);
  static isSupportLinkZelR6SwitchMesh = among(kind.ROOT_TYPE_VORN_WSWITCH);
  static isDeviceSwitchSupportCalibCheck = among(
    kind.ROOT_TYPE_SOCKET_SWITCH_V2,
    kind.ROOT_TYPE_KESTI_SWITCH_V3,
    kind.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
    kind.ROOT_TYPE_WALL_SWITCH_V3,
    kind.ROOT_TYPE_SW_MINI_V2,
    kind.ROOT_TYPE_WALL_SWITCH_WC,
  );
  static isDeviceShockSwitchSupportCalibCheck = among(
    kind.ROOT_TYPE_SWSHOCK_V2,
    kind.ROOT_TYPE_SWSHOCK_V2_ZOV,
  );

  // breakers and meters
  static isATMDevice = among(
    kind.ROOT_TYPE_ATM_SWITCH,
    kind.ROOT_TYPE_ATM_SWITCH_V2,
    kind.ROOT_TYPE_ATM_FPH_SWITCH,
  );
  static isTypeATM = FunctionCustom.isATMDevice;
  static isTypeElMeter = among(kind.ROOT_TYPE_ELECTRIC_METER, kind.ROOT_TYPE_ATM_WIFI_V3);
  static isTypeElectricMeter = among(
    kind.ROOT_TYPE_ELECTRIC_METER,
    kind.ROOT_TYPE_ELECTRIC_K_METER,
    kind.ROOT_TYPE_ATM_WIFI_V3,
  );

  // lights and fans
  static isTypeDriverLed = among(...driverLeds);
  static isTypeDriverLedChild = among(kind.ROOT_TYPE_DRIVER_LED, kind.ROOT_TYPE_DRIVER_LED_FT62);
  /** always the root of its group */
  static isTypeDriverLedRoot = among(kind.ROOT_TYPE_KNOB_DRIVER_LED, kind.ROOT_TYPE_DALI_MASTER);
  static isTypeCommonDriverLed = among(
    kind.ROOT_TYPE_DRIVER_LED,
    kind.ROOT_TYPE_SW_DRIVER_LED,
    kind.ROOT_TYPE_DRIVER_LED_FT62,
  );
  static isTypeSwitchDled = among(...ledSwitches);
  static isTypeFanOem = among(...fansOem);
  static isTypeFanOemIR = among(kind.ROOT_TYPE_FAN_OEM_IR);
  static hasManyActionText = FunctionCustom.isTypeFanOem;
  static hasManyCollectionActionText = among(...fansOem, kind.ROOT_TYPE_RADA_WC);

  // doors, gates, blinds
  static isTypeDoor = among(...doors, kind.ROOT_TYPE_VORN_DOOR_1);
  /** the door behind a gateway */
  static isTypeDoorMesh = among(kind.ROOT_TYPE_VORN_DOOR_1);
  static isTypeDoorOnlyWifi = among(kind.ROOT_TYPE_DOOR_4, kind.ROOT_TYPE_DOOR_6);
  /** also answers the newer information request (105) */
  static isDoorGetInfoWifi105 = among(
    kind.ROOT_TYPE_DOOR_3,
    kind.ROOT_TYPE_DOOR_4,
    kind.ROOT_TYPE_DOOR_5,
    kind.ROOT_TYPE_DOOR_6,
    kind.ROOT_TYPE_DOOR_7,
    kind.ROOT_TYPE_DOOR_8,
    kind.ROOT_TYPE_DOOR_9,
    kind.ROOT_TYPE_DOOR_10,
    kind.ROOT_TYPE_DOOR_12,
    kind.ROOT_TYPE_GATE_V2,
    kind.ROOT_TYPE_WS_GATE,
  );
  /** tells its whole state in answer to the newer information request */
  static isDoorGetInfoFullBy105 = among(
    kind.ROOT_TYPE_DOOR_3,
    kind.ROOT_TYPE_DOOR_7,
    kind.ROOT_TYPE_DOOR_8,
    kind.ROOT_TYPE_DOOR_9,
    kind.ROOT_TYPE_DOOR_10,
    kind.ROOT_TYPE_DOOR_12,
  );
  /** the remotes that its list holds are scene controllers */
  static isTypeDoorNameZELR4 = among(...doorsWithBleRemotes);
  static isTypeGate = among(...gates, ...gatesZov, kind.ROOT_TYPE_GATE_KELTA);
  /** the wing gate with a SIM card */
  static isTypeGateZov = among(kind.ROOT_TYPE_GATE_ZOV);
  /** the same gate on Wi-Fi */
  static isTypeGateZovWifi = among(kind.ROOT_TYPE_GATE_ZOV_WIFI);
  static isTypeBlind = among(
    kind.ROOT_TYPE_BLIND,
    kind.ROOT_TYPE_BLIND_V2,
    kind.ROOT_TYPE_BLIND_V3,
    kind.ROOT_TYPE_CURTAIN_CONTROLLER,
  );
  static isTypeBlindSupportLinkZelR6 = among(
    kind.ROOT_TYPE_BLIND_V3,
    kind.ROOT_TYPE_CURTAIN_CONTROLLER,
  );

  // locks
  /** the maker's own locks */
  static isTypeSlock = among(kind.ROOT_TYPE_SMART_LOOK);
  /** locks of the TTLock platform */
  static isTypeTTSlock = among(kind.ROOT_TYPE_SMART_RIVOLOCK);

  // sensors and scene controllers
  static isTypeDoorSensor = among(
    kind.ROOT_TYPE_OCS_WIFI,
    kind.ROOT_TYPE_VORN_OCS,
    kind.ROOT_TYPE_VORN_OCS_v2,
  );
  static isThsSensor = among(...LIST_THS_VORN_LAN, kind.ROOT_TYPE_THS_WIFI);
  static isTypeStairSensor = among(kind.ROOT_TYPE_STAIR_SENSOR);
  static isTypeDeviceSmoke = among(kind.ROOT_TYPE_VORN_SMS, kind.ROOT_TYPE_VORN_SMS_V2);
  static isTypeZel = among(kind.ROOT_TYPE_ZEL_R6);
  /** can be set up without a gateway; `data_extra.noHS` tells that it was */
  static isTypeSensorWithOutHS = among(kind.ROOT_TYPE_VORN_SMS_V2, kind.ROOT_TYPE_ZEL_R6);
  static isDeviceMeshSupportLinkZel = among(kind.ROOT_TYPE_VORN_WSWITCH);

  // hubs and what is behind them
  static isGateway = among(...LIST_ROOT_TYPE_GATEWAY);
  static isGatewaySupportWifi = among<string>(kind.ROOT_TYPE_GATEWAY_V2, kind.GATEWAY_NEW_ESP_TYPE);
  static isTypeHsRf = among(kind.ROOT_TYPE_HS_RF);
  static isChildRfCenter = among(
    kind.ROOT_TYPE_RF_BTN_COLLECTION,
    kind.ROOT_TYPE_RF_DOOR,
    kind.ROOT_TYPE_RF_DOOR_BELL,
    kind.ROOT_TYPE_RF_MOTION,
    kind.ROOT_TYPE_RF_REMOTE,
    kind.ROOT_TYPE_RF_SMOKE,
    kind.ROOT_TYPE_RF_SOS_BTN,
  );
  static isTypeIRChild = among(kind.ROOT_TYPE_IR_CHILD, kind.ROOT_TYPE_IR_CHILD_V2);

  // what some kinds of several families have in common
  /** found over Bluetooth by the root id in its name; others by their address */
  static isSupportConnectBluetoothById = among(
    ...driverLeds,
    ...gatesZov,
    kind.ROOT_TYPE_GATE_V2,
    kind.ROOT_TYPE_WS_GATE,
    kind.ROOT_TYPE_KESTI_SWITCH_RTC,
    kind.ROOT_TYPE_DOOR_5,
    kind.ROOT_TYPE_DOOR_7,
    kind.ROOT_TYPE_DOOR_8,
    kind.ROOT_TYPE_DOOR_9,
    kind.ROOT_TYPE_DOOR_10,
    kind.ROOT_TYPE_DOOR_12,
  );
  static isUpdateFromBluetooth = among(
    kind.ROOT_TYPE_DOOR,
    kind.ROOT_TYPE_STAIR_SWITCH,
    kind.ROOT_TYPE_SW_STAIR_SWITCH,
    kind.ROOT_TYPE_STAIR_SENSOR,
    kind.ROOT_TYPE_ZEL_R6,
    kind.ROOT_TYPE_SMART_LOOK,
  );
  /** keeps alarms in its own clock */
  static isTypeRTCAlarmTimer = among(
    kind.ROOT_TYPE_KESTI_SWITCH_RTC,
    kind.ROOT_TYPE_STAIR_LED_2_LINES,
    kind.ROOT_TYPE_RADA_WC,
  );
  /** only the owner may set it up again */
  static isNotAllowAnotherUserConfig = among(
    kind.ROOT_TYPE_SMART_LOOK,
    kind.ROOT_TYPE_SMART_RIVOLOCK,
    kind.ROOT_TYPE_HUB_SVX_SLOCK,
  );
  static isTypeShowAlertIcon = among(
    kind.ROOT_TYPE_VORN_SMS,
    kind.ROOT_TYPE_VORN_SMS_V2,
    kind.ROOT_TYPE_THIEF,
    kind.ROOT_TYPE_RF_SMOKE,
    kind.ROOT_TYPE_RF_SOS_BTN,
  );
  private static canTurn = among(
    ...without(switches, kind.ROOT_TYPE_ELECTRIC_K_METER, kind.ROOT_TYPE_RADA_WC),
    ...driverLeds,
    ...LIST_TYPE_VORN_SWITCH_LAN,
    kind.ROOT_TYPE_SWSTAIR,
    kind.ROOT_TYPE_SW_STAIR_SWITCH,
  );
  /** a tap on its icon switches nothing */
  static isDeviceDisableTurn = (type: Kind) => !!type && !FunctionCustom.canTurn(type);
  /** may be operated by some people at certain hours only */
  static isSupportConfigLimitTimeAlarm = (type: Kind) =>
    FunctionCustom.isTypeDoor(type) || FunctionCustom.isTypeGate(type);

  // questions about one device
  static isDriverLedChild = (device: Device) =>
    FunctionCustom.isTypeDriverLedChild(device?.root_type) &&
    equalVal(dataExtraOf(device).ledRole, kind.LED_CHILD);
  /** a scene controller that was set up without a gateway */
  static isTypeZelWithoutHs = (device: Device) =>
    FunctionCustom.isTypeZel(device?.root_type) && !!dataExtraOf(device).noHS;
  /** can be told to stop or open while it closes */
  static isTypeDoorCollapse = (device: Device) =>
    FunctionCustom.isTypeDoorMesh(device?.root_type) ||
    (doorsWithCollapse(device?.root_type) &&
      isVersionFrom(device, VERSION_SUPPORT_ACTIVITY_WHILE_COLLAPSE));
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
    LIST_SWITCH_LINKED_PV41_IN_APP.has(device?.root_type ?? '');
  static isSwitchSupportLinkTwoElectricMeter = (device: Device) =>
    isLinkedWithTwoMeters(device?.root_type);

  /** Is the channel offered in the car? Of a radar only its relay. */
  static isDeviceTypesCar = (type: Kind, recordType?: string) =>
    type?.includes(kind.ROOT_TYPE_RADA) ? recordType === kind.TYPE_SWITCH : isSwitchOfCar(type);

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
  static isTypeDriverLedByRootId = (rootId: Kind) => holdsOneOf(rootId, driverLeds);
  static isTypeSwitchDriverLedByRootId = (rootId: Kind) => holdsOneOf(rootId, ledSwitches);
  static isIncludeGetInfoZel = (name: Kind) => holdsOneOf(name, [LOCAL_NAME_KEY.ZEL_R6]);
  static isIncludeGetInfoZelWithRootID = (name: Kind) =>
    FunctionCustom.isIncludeGetInfoZel(name) && MAC_AT_END.test(name ?? '');
  static isIncludeGetInfoStairSensor = (name: Kind) =>
    holdsOneOf(name, [LOCAL_NAME_KEY.STAIR_SENSOR, kind.ROOT_TYPE_STAIR_SENSOR]);
  static isSensorWithoutHSCheckByRootId = (nameOrRootId: Kind) =>
    holdsOneOf(nameOrRootId, [LOCAL_NAME_KEY.SMSV2, kind.ROOT_TYPE_VORN_SMS_V2]);

  /** "01:23:45:67:89:AB", or an empty text when the id holds no address. */
  static getMacAddressByRootID = (rootId: Kind): string =>
    rootId?.match(MAC_AT_END)?.[0].toUpperCase().match(/../g)?.join(':') ?? '';
  /** Scene controllers are mesh devices, whose id is their address. */
  static getRootIdZelR6FromMac = (mac: string) => compact(mac);
  /** The count stands between two separators: "wallsw3_2_...". Without it the device has one button. */
  static getNumBtnByRootId = (nameOrRootId: Kind): number => {
    const count = nameOrRootId?.match(/[-_](\d)(?=[-_])/)?.[1];
    const known = Object.entries(buttons).find(([type]) => nameOrRootId?.includes(type))?.[1];
    return Number(count) || known || 1;
  };
  static getNumButtonCollection = (type: Kind): number => buttons[type ?? ''] ?? 0;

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

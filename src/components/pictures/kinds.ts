import * as kind from '../../app/constants/kinds';
import * as remote from '../../app/constants/remotes';
import { devices } from '../../app/drawings/devices';
import { drawnAll, type ThingPicture } from './drawn';

const picture = drawnAll(devices);

/** A picture and the icon keys that show it. */
type Row = [ThingPicture, ...string[]];
const table = (rows: Row[]): Partial<Record<string, ThingPicture>> =>
  Object.fromEntries(rows.flatMap(([shown, ...keys]) => keys.map((key) => [key, shown])));

const ofRemotes = (...categories: number[]) =>
  [kind.ROOT_TYPE_IR_CHILD, kind.ROOT_TYPE_IR_CHILD_V2].flatMap((child) =>
    categories.map((category) => `${child}_${category}`),
  );

/** Switches: their channels show the icons that the user chose, so only the device itself looks like this. */
const switchTable = table([
  [
    picture.touchSwitch,
    kind.ROOT_TYPE_WALL_SWITCH,
    kind.ROOT_TYPE_WALL_SWITCH_V2,
    kind.ROOT_TYPE_WALL_SWITCH_V3,
    kind.ROOT_TYPE_PEMU_SWITCH,
  ],
  [
    picture.twoKeySwitch,
    kind.ROOT_TYPE_WALL_SWITCH_BRENA,
    kind.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
    kind.ROOT_TYPE_BRENA_BS,
    kind.ROOT_TYPE_BRENA_BS_V2,
  ],
  [
    picture.rockerSwitch,
    kind.ROOT_TYPE_KESTI_SWITCH,
    kind.ROOT_TYPE_KESTI_SWITCH_V2,
    kind.ROOT_TYPE_KESTI_SWITCH_V3,
  ],
  [picture.clockSwitch, kind.ROOT_TYPE_KESTI_SWITCH_RTC],
  [picture.module, kind.ROOT_TYPE_SW_MINI, kind.ROOT_TYPE_SW_MINI_V2],
  [
    picture.socket,
    kind.ROOT_TYPE_SOCKET_SWITCH,
    kind.ROOT_TYPE_SOCKET_SWITCH_V2,
    kind.ROOT_TYPE_JX_02,
  ],
  [
    picture.meshSwitch,
    kind.ROOT_TYPE_SWITCH_WSM,
    kind.ROOT_TYPE_VORN_WSWITCH,
    kind.ROOT_TYPE_VORN_WSWITCH_v2,
    kind.ROOT_TYPE_VORN_WSWITCH_QDR,
    kind.ROOT_TYPE_VORN_WSL,
    kind.ROOT_TYPE_VORN_WS_MESH,
  ],
  [
    picture.shockSwitch,
    kind.ROOT_TYPE_SWSHOCK,
    kind.ROOT_TYPE_SWSHOCK_V2,
    kind.ROOT_TYPE_SWSHOCK_ZOV,
    kind.ROOT_TYPE_SWSHOCK_V2_ZOV,
    kind.ROOT_TYPE_VORN_SWSHOCK,
  ],
  [picture.ledSwitch, kind.ROOT_TYPE_SW_LED, kind.ROOT_TYPE_SW_LED_V2],
  [picture.stairSwitch, kind.ROOT_TYPE_STAIR_SWITCH],
  [
    picture.simSwitch,
    kind.ROOT_TYPE_SIM_SWITCH,
    kind.ROOT_TYPE_SIM_SWITCH_V2,
    kind.ROOT_TYPE_SIM_SWITCH_V3,
  ],
  [picture.panelLight, kind.ROOT_TYPE_FENAR_LED],
  [picture.wallFan, kind.ROOT_TYPE_FAN_WIFI],
  [picture.waterLevel, kind.ROOT_TYPE_BUOY],
]);

/** What the records of all other devices show, by their icon key. Doors of all kinds share one. */
export const iconDeviceTable = table([
  [picture.bathSwitch, kind.ROOT_TYPE_WALL_SWITCH_WC, kind.ROOT_TYPE_VORN_SWITCH_WC],
  [picture.inputModule, kind.ROOT_TYPE_SWINPUT, kind.ROOT_TYPE_SWINPUT_V2],
  [
    picture.stairSwitch,
    kind.ROOT_TYPE_SWSTAIR,
    kind.ROOT_TYPE_SW_STAIR_SWITCH,
    kind.ROOT_TYPE_STAIR_SWITCH_BLE,
    kind.ROOT_TYPE_STAIR_SWITCH_BLE_LINK,
    kind.ROOT_TYPE_STAIR_SWITCH_MOTION_SENSOR_LINK,
  ],
  [picture.stairLed, kind.ROOT_TYPE_STAIR_LED_2_LINES],
  [picture.sceneButtons, kind.ROOT_TYPE_ZEL_R6, kind.ROOT_TYPE_RF_BTN_COLLECTION],
  [picture.ledDriver, kind.ROOT_TYPE_DRIVER_LED, kind.ROOT_TYPE_DRIVER_LED_FT62],
  [picture.ledSwitch, kind.ROOT_TYPE_SW_DRIVER_LED],
  [picture.knob, kind.ROOT_TYPE_KNOB_DRIVER_LED],
  [picture.daliMaster, kind.ROOT_TYPE_DALI_MASTER],
  [
    picture.rollerDoor,
    kind.ROOT_TYPE_DOOR,
    kind.ROOT_TYPE_DOOR_BLE,
    kind.ROOT_TYPE_DOOR_BLE_2,
    kind.ROOT_TYPE_DOOR_BLE_3,
    kind.ROOT_TYPE_DOOR_BLE_5,
  ],
  [
    picture.slidingGate,
    kind.ROOT_TYPE_GATE,
    kind.ROOT_TYPE_GATE_V2,
    kind.ROOT_TYPE_GATE_BLE,
    kind.ROOT_TYPE_GATE_BLE_v2,
  ],
  [
    picture.gate,
    kind.ROOT_TYPE_WS_GATE,
    kind.ROOT_TYPE_GATE_ZOV,
    kind.ROOT_TYPE_GATE_ZOV_WIFI,
    kind.ROOT_TYPE_GATE_ZOV_STM,
  ],
  [picture.barrier, kind.ROOT_TYPE_GATE_KELTA],
  [picture.blind, kind.ROOT_TYPE_BLIND, kind.ROOT_TYPE_BLIND_V2, kind.ROOT_TYPE_BLIND_V3],
  [picture.curtain, kind.ROOT_TYPE_CURTAIN_CONTROLLER],
  [picture.lock, kind.ROOT_TYPE_SMART_LOOK, kind.ROOT_TYPE_SMART_LOOK_BLE],
  [picture.fingerLock, kind.ROOT_TYPE_SMART_RIVOLOCK],
  [picture.lockHub, kind.ROOT_TYPE_HUB_SVX_SLOCK],
  [picture.camera, kind.ROOT_TYPE_CAMERA],
  [picture.twinCamera, kind.ROOT_TYPE_CAMERA_2V],
  [picture.irHub, kind.ROOT_TYPE_IR_WIFI, kind.ROOT_TYPE_IR_WIFI_V2],
  [
    picture.rfHub,
    kind.ROOT_TYPE_HS_RF,
    kind.ROOT_TYPE_SFRF_HUB,
    kind.ROOT_TYPE_SFRF_HUB_PRO,
    kind.ROOT_TYPE_SFRF_HUB_MCU,
  ],
  [
    picture.rfRemote,
    kind.ROOT_TYPE_RF_CHILD,
    kind.ROOT_TYPE_RF_REMOTE,
    `${kind.ROOT_TYPE_RF_CHILD}_${remote.CATEGORY_CUSTOM_RF}`,
  ],
  [
    picture.doorSensor,
    kind.ROOT_TYPE_RF_DOOR,
    kind.ROOT_TYPE_VORN_OCS,
    kind.ROOT_TYPE_VORN_OCS_v2,
    kind.ROOT_TYPE_OCS_WIFI,
  ],
  [picture.doorBell, kind.ROOT_TYPE_RF_DOOR_BELL],
  [
    picture.motionSensor,
    kind.ROOT_TYPE_RF_MOTION,
    kind.ROOT_TYPE_VORN_MOS,
    kind.ROOT_TYPE_VORN_MOS_V2,
  ],
  [
    picture.smokeSensor,
    kind.ROOT_TYPE_RF_SMOKE,
    kind.ROOT_TYPE_VORN_SMS,
    kind.ROOT_TYPE_VORN_SMS_V2,
  ],
  [picture.sosButton, kind.ROOT_TYPE_RF_SOS_BTN],
  [picture.climateSensor, kind.ROOT_TYPE_VORN_THS, kind.ROOT_TYPE_THS_WIFI],
  [picture.stairSensor, kind.ROOT_TYPE_STAIR_SENSOR],
  [picture.siren, kind.ROOT_TYPE_THIEF],
  [picture.presence, kind.ROOT_TYPE_RADA],
  [picture.bathHeater, kind.ROOT_TYPE_RADA_WC],
  [
    picture.breaker,
    kind.ROOT_TYPE_ATM_SWITCH,
    kind.ROOT_TYPE_ATM_SWITCH_V2,
    kind.ROOT_TYPE_ATM_WIFI_V3,
  ],
  [picture.threePhaseBreaker, kind.ROOT_TYPE_ATM_FPH_SWITCH],
  [picture.meter, kind.ROOT_TYPE_ELECTRIC_METER],
  [picture.energyMeter, kind.ROOT_TYPE_ELECTRIC_K_METER],
  [
    picture.ceilingFan,
    kind.ROOT_TYPE_FAN_OEM_AC,
    kind.ROOT_TYPE_FAN_OEM_DC,
    kind.ROOT_TYPE_FAN_OEM_IR,
  ],
  [
    picture.hub,
    kind.ROOT_TYPE_GATEWAY,
    kind.ROOT_TYPE_GATEWAY_V2,
    kind.GATEWAY_NEW_ESP_TYPE,
    kind.ROOT_TYPE_GATEWAY_BLE_V2,
    kind.GATEWAY_NEW_BLE_TYPE,
  ],
  [picture.airConditioner, ...ofRemotes(remote.CATEGORY_AC, remote.CATEGORY_CUSTOM_AC)],
  [picture.television, ...ofRemotes(remote.CATEGORY_TV, remote.CATEGORY_CUSTOM_TV)],
  [picture.remote, ...ofRemotes(remote.CATEGORY_CUSTOM_USER)],
]);

/** What every device itself looks like, switches too. */
export const iconDeviceTableOld = { ...switchTable, ...iconDeviceTable };

/** Kinds whose entries in the list of found devices show the device itself. */
export const ARRAY_DEVICE_TYPE_SHOW_ICON_BLUETOOTH = Object.keys(switchTable);

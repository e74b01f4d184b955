import * as kinds from './kinds';
import {
  GATEWAY_NEW_ESP_TYPE,
  ROOT_TYPE_BRENA_BS_V2,
  ROOT_TYPE_GATEWAY,
  ROOT_TYPE_GATEWAY_V2,
  ROOT_TYPE_KESTI_SWITCH_V3,
  ROOT_TYPE_SOCKET_SWITCH_V2,
  ROOT_TYPE_STAIR_SENSOR,
  ROOT_TYPE_SW_LED_V2,
  ROOT_TYPE_SW_MINI_V2,
  ROOT_TYPE_SWINPUT_V2,
  ROOT_TYPE_SWSHOCK_V2,
  ROOT_TYPE_SWSHOCK_V2_ZOV,
  ROOT_TYPE_SWSTAIR,
  ROOT_TYPE_VORN_DOOR_1,
  ROOT_TYPE_VORN_MOS,
  ROOT_TYPE_VORN_MOS_V2,
  ROOT_TYPE_VORN_OCS,
  ROOT_TYPE_VORN_OCS_v2,
  ROOT_TYPE_VORN_SMS,
  ROOT_TYPE_VORN_SMS_V2,
  ROOT_TYPE_VORN_SWITCH_WC,
  ROOT_TYPE_VORN_SWSHOCK,
  ROOT_TYPE_VORN_THS,
  ROOT_TYPE_VORN_WS_MESH,
  ROOT_TYPE_VORN_WSL,
  ROOT_TYPE_VORN_WSWITCH,
  ROOT_TYPE_VORN_WSWITCH_QDR,
  ROOT_TYPE_VORN_WSWITCH_v2,
  ROOT_TYPE_WALL_SWITCH_BRENA_3V,
  ROOT_TYPE_WALL_SWITCH_V3,
  ROOT_TYPE_WALL_SWITCH_WC,
  ROOT_TYPE_ZEL_R6,
} from './kinds';

/** Groups of kinds that several subsystems share. Single questions are answered by `FunctionCustom`. */
type Kinds = ReadonlySet<string>;

/** the gateways, which keep a network of devices of their own */
export const LIST_ROOT_TYPE_GATEWAY: Kinds = new Set([
  ROOT_TYPE_GATEWAY,
  ROOT_TYPE_GATEWAY_V2,
  GATEWAY_NEW_ESP_TYPE,
]);

/** wall switches behind a gateway */
export const LIST_TYPE_VORN_SWITCH_LAN: Kinds = new Set([
  ROOT_TYPE_VORN_WSWITCH,
  ROOT_TYPE_VORN_WSWITCH_v2,
  ROOT_TYPE_VORN_WSWITCH_QDR,
  ROOT_TYPE_VORN_WSL,
  ROOT_TYPE_VORN_WS_MESH,
  ROOT_TYPE_VORN_SWITCH_WC,
  ROOT_TYPE_VORN_SWSHOCK,
]);

/** temperature and humidity sensors behind a gateway */
export const LIST_THS_VORN_LAN: Kinds = new Set([ROOT_TYPE_VORN_THS]);

/** all devices behind a gateway */
export const LIST_TYPE_VORN_LAN: Kinds = new Set([
  ...LIST_TYPE_VORN_SWITCH_LAN,
  ...LIST_THS_VORN_LAN,
  ROOT_TYPE_VORN_DOOR_1,
  ROOT_TYPE_VORN_OCS,
  ROOT_TYPE_VORN_OCS_v2,
  ROOT_TYPE_VORN_MOS,
  ROOT_TYPE_VORN_MOS_V2,
  ROOT_TYPE_VORN_SMS,
  ROOT_TYPE_VORN_SMS_V2,
  ROOT_TYPE_STAIR_SENSOR,
  ROOT_TYPE_ZEL_R6,
]);

/** the gateways and all that is behind them */
export const LIST_ROOT_TYPE_LAN: Kinds = new Set([
  ...LIST_ROOT_TYPE_GATEWAY,
  ...LIST_TYPE_VORN_LAN,
]);

/** switches whose links with stair sensors the app notes in `data_extra.listPv41Linked` */
export const LIST_SWITCH_LINKED_PV41_IN_APP: Kinds = new Set([
  ROOT_TYPE_WALL_SWITCH_V3,
  ROOT_TYPE_WALL_SWITCH_BRENA_3V,
  ROOT_TYPE_WALL_SWITCH_WC,
  ROOT_TYPE_KESTI_SWITCH_V3,
  ROOT_TYPE_SOCKET_SWITCH_V2,
  ROOT_TYPE_SW_MINI_V2,
  ROOT_TYPE_SWINPUT_V2,
  ROOT_TYPE_SW_LED_V2,
  ROOT_TYPE_BRENA_BS_V2,
  ROOT_TYPE_SWSTAIR,
  ROOT_TYPE_SWSHOCK_V2,
  ROOT_TYPE_SWSHOCK_V2_ZOV,
  ROOT_TYPE_VORN_WSWITCH,
]);

/** Breakers and meters. Root ids hold these texts. */
export const LIST_DEVICE_TYPE_ATM_AND_ELECTRIC_METER: readonly string[] = [
  kinds.ROOT_TYPE_ATM_SWITCH,
  kinds.ROOT_TYPE_ATM_SWITCH_V2,
  kinds.ROOT_TYPE_ATM_FPH_SWITCH,
  kinds.ROOT_TYPE_ELECTRIC_METER,
  kinds.ROOT_TYPE_ELECTRIC_K_METER,
];

/** Every kind there is. Root ids and the names that devices advertise hold the text of theirs. */
export const ALL_TYPE_DEVICE: readonly string[] = Object.entries(kinds).flatMap(([name, text]) =>
  /^ROOT_TYPE_|^GATEWAY_/.test(name) ? [String(text)] : [],
);

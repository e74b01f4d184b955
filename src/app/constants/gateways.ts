/** What a channel does when the power comes back. Commands and reports count these from 0: see `powerCommand`. */
export const TYPE_POWER = { DEFAULT: 1, ON: 2, OFF: 3 } as const;

/** `result` of a gateway's answer about stair scenes. */
export const ResultCodeLanContext = {
  SUCCESS: 1,
  ERROR_JSON: 2,
  FAIL: 3,
  ADD_CONTEXT_DEVICE_ERROR: 4,
} as const;

/** How far the connection to a gateway in the house has come. */
export const ProgressConnectLan = {
  INIT: 0,
  CONNECT_UDP: 1,
  DONE_CONNECT_UDP: 2,
  CONNECT_TCP: 3,
  DONE_CONNECT_TCP: 4,
  CONNECTED_LAN: 5,
} as const;

/** Words in the names of devices of a gateway's network. */
export const VORN_TYPE = {
  WSWITCH: 'VORNwswitch',
  SDOOR: 'VORNsdoor',
  GATEWAY: 'gateway',
} as const;
export const TYPES_DEVICES = ['VORN', 'gateway'] as const;

/** Finishes of gateway wall switches, as their `root_extra` names them. */
export const TYPE_REGISTER_WSWITCH_PREMIUM = 'lan_switch_premium';
export const TYPE_REGISTER_WSWITCH_LUXURY = 'lan_switch_luxury';
export const TYPE_REGISTER_WSWITCH_BRENA = 'lan_switch_brena';

/** The light behind a button until somebody chooses another. */
export const COLOR_SWT_LAN_ON = '#ff0000';
export const COLOR_SWT_LAN_OFF = '#00ff00';

/** `version` of a scene. Those of the newest are run by the server, all others by the phone. */
export const COLLECTION_BASE_V2 = 2;
export const COLLECTION_BASE_V3 = 3;

/** Colours of scenes: readable as an icon on a card in both themes, and under a white icon. */
export const COLLECTION_BG_COLORS = [
  '#1C834E',
  '#2B75C0',
  '#875AD2',
  '#B45A18',
  '#C64755',
  '#148080',
  '#956B0B',
  '#B54C92',
] as const;

/** `type` of a scene's step that only waits; its `action` are the seconds */
export const DELAY_COLLECTION = '3';

/** What the editor of scenes and automations makes or changes (`TYPE`); any other kind is a link. */
export const COLLECTION_BASE = 'COLLECTION_BASE';
export const COLLECTION_AUTO = 'COLLECTION_AUTO';
export const COLLECTION_TIMER = 'COLLECTION_TIMER';

/** What a new scene begins with (`ACTION`). */
export const CUSTOM = 'custom';
export const TURN_ON_ALL = 'turnOnAll';
export const TURN_OFF_ALL = 'turnOffAll';
export const TURN_OFF_ALL_IN_ROOM = 'turnOffAllInRoom';

/**
 * `type` of what runs by itself. Scenes have none; further ones stand in `picker.ts`, since devices are picked for
 * them. The server keeps these numbers.
 */
export const TYPE_COLLECTION_AUTO_AND = '1';
export const TYPE_COLLECTION_AUTO_OR = '2';
export const TYPE_COLLECTION_TIMER = '4';
// kept by a gateway
export const TYPE_COLLECTION_STAIR_LAN = '5';
export const TYPE_COLLECTION_AUTO_LAN = '8';
// links: which device drives which
export const COLLECTION_TYPE_RADA_HEATER = '13';
export const COLLECTION_TYPE_WSGATE_GATE = '14';
export const COLLECTION_TYPE_WSGATE_GATEZOV = '15';
export const CONNECT_SWITCH_BLIND_V2 = '16';
export const TYPE_COLLECTION_BUTTON_WITH_SWITCH = '17';
export const TYPE_LINK_TWO_ELECTRIC_METER = '19';
/** scenes that the key of a scene button runs */
export const TYPE_COLLECTION_SCENE_BUTTON = '20';
// links of radars that the switches keep themselves, or their gateway
export const COLLECTION_TYPE_RADA_SWITCH = '21';
export const COLLECTION_TYPE_RADA_SWITCH_BLE = '22';
export const TYPE_LINK_SWV3_DLED = '99';

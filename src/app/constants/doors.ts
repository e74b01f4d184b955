import * as kinds from './kinds';

/** Lowest firmware versions of the door controllers that can do something. */
export const VERSION_SUPPORT_ACTIVITY_WHILE_COLLAPSE = 20;
export const VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS = 10;
export const VERSION_DOOR_SUPPORT_OPEN_EMERGENCY = 15;

/** doors that can be opened from outside in an emergency, from that version on */
export const LIST_DOOR_SUPPORT_OPEN_EMERGENCY: ReadonlySet<string> = new Set([
  kinds.ROOT_TYPE_DOOR_7,
  kinds.ROOT_TYPE_DOOR_8,
  kinds.ROOT_TYPE_DOOR_9,
  kinds.ROOT_TYPE_DOOR_10,
  kinds.ROOT_TYPE_DOOR_12,
]);

/** The key of the action code in the frames of roller doors. */
export const JSON_KEY_ACTION = 'sdr';

/** Lowest firmware versions of the door controllers that can do something. */
export const VERSION_SUPPORT_ACTIVITY_WHILE_COLLAPSE = 20;
export const VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS = 10;
export const VERSION_DOOR_SUPPORT_OPEN_EMERGENCY = 15;

/** The key of the action code in the frames of roller doors. */
export const JSON_KEY_ACTION = 'sdr';

/** Who or what made a device act, as commands and histories name it. */
export const KEY_ACTION_USER = 0;
export const KEY_ACTION_TIMER = 2;
export const KEY_ACTION_ALARM = 4;
export const KEY_ACTION_COLLECTION = 5;
/** a scene that somebody started */
export const KEY_ACTION_COLLECTION_BASE = 6;

/**
 * What can be chosen for a device in scenes, links and conditions (`select` of a record). Command codes are
 * worked out from some of them: channel n is switched with (n - 1) * 2 + choice.
 */
export const ACTION_NULL = 0;
export const ACTION_ON = 1;
export const ACTION_OFF = 2;
/** keys of scene buttons only */
export const ACTION_TOGGLE = 3;

// doors; the first five are the doors' own commands
export const OPEN_DOOR = 1;
export const CLOSE_DOOR = 2;
export const STOP_DOOR = 3;
export const LOCK_DOOR = 4;
export const UNLOCK_DOOR = 5;
export const BROKEN_DOOR = 6;
export const STUCK_DOOR = 7;
export const STOP_WHILE_COLLAPSE_DOOR = 8;
export const OPEN_WHILE_COLLAPSE_DOOR = 9;

// blinds, as they take them from scene buttons
export const OPEN_BLIND = 1;
export const CLOSE_BLIND = 2;
export const STOP_BLIND = 3;

// anti-shock switches: with and without a leak; their channel is switched with ACTION_ON and ACTION_OFF
export const SW_SHOCK_LEAKAGE = 3;
export const SW_SHOCK_NO_LEAKAGE = 4;

/** `TYPE` with which the alarm editor is opened */
export const TYPE_ADD_ALARM = 'add';
export const TYPE_UPDATE_ALARM = 'update';
/** the two times at which a roller door locks and unlocks itself */
export const TYPE_ADD_ALARM_AUTO_LOCK_DOOR = 'addAutoLock';
export const TYPE_UPDATE_ALARM_AUTO_LOCK_DOOR = 'updateAutoLock';

// `alarm_type`: when a timer runs
export const NAME_ALARM_BASE = 'basic';
export const NAME_ALARM_LOOP = 'loop';
export const NAME_ALARM_MONTH = 'loop_month';
export const NAME_ALARM_SUNRISE = 'alarm_sunrise';
export const NAME_ALARM_SUNSET = 'alarm_sunset';
// and those that are set elsewhere than in the list of timers
export const NAME_ALARM_ACTION_TIMER = 'action_timer';
export const NAME_ALARM_LOCK_DOOR = 'lock_door';
export const NAME_ALARM_UNLOCK_DOOR = 'unlock_door';

/** every day, from Monday on; Sunday is 1 */
export const DEFAULT_WEEK_ALARM: readonly number[] = [2, 3, 4, 5, 6, 7, 1];
/** the last day of each month, in the place of its number */
export const LAST_DAY_OF_MONTH = 32;

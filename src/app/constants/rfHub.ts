/** the first firmware with which an RF hub times its door bells */
export const VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL = 16;
/** the first firmware with which a scene can have an RF hub play a tone */
export const VERSION_HSRF_SUPPORT_DOOR_BELL_ACTION = 16;

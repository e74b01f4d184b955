/** the first firmware with which an RF hub times its door bells */
export const VERSION_HSRF_SUPPORT_SET_TIMER_DOOR_BELL = 16;

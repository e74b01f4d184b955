/** `mode` of the maker's own fans */
export const FAN_OEM_TURN_OFF_MODE = 0;
export const FAN_OEM_BUTTON_MODE = 1;
export const FAN_OEM_FRESH_AIR_MODE = 2;
export const FAN_OEM_PERCENT_MODE = 3;
export const FAN_OEM_AUTO_MODE = 4;

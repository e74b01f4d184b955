/** the lowest brightness of a stair LED strip, on its scale from 1 to 100 */
export const STAIR_LED_MIN_BRIGHTNESS = 5;

/** How lights name on and off in commands and reports. */
export const TURN_ON = 1;
export const TURN_OFF = 2;

// LED drivers; brightness and warmth in percent
export const DLED_MIN_BRIGHTNESS = 5;
/** where a slider stands whose value is not known yet */
export const DLED_DEFAULT_VALUE = 50;

// `typeLed` of a driver: the light that its lamp gives
export const TYPE_LED_BOTH_DLED = 0;
export const TYPE_LED_WHITE_DLED = 1;
export const TYPE_LED_YELLOW_DLED = 2;

/** `daliMode` of a driver that speaks DALI */
export const TURN_ON_DALI_MODE = 'on';

// The light of stair LED controllers while nobody walks, and the kind of their light.
export const WAIT_MODE_OFF = 0;
export const WAIT_MODE_LED = 1;
export const MONO_COLOR = 1;
export const RAINBOW_COLOR = 2;

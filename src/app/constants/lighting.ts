/** the lowest brightness of a stair LED strip, on its scale from 1 to 100 */
export const STAIR_LED_MIN_BRIGHTNESS = 5;

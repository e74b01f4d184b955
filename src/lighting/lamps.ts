import {
  TYPE_LED_BOTH_DLED,
  TYPE_LED_WHITE_DLED,
  TYPE_LED_YELLOW_DLED,
} from '../app/constants/lighting';
import { equalVal } from '../app/helpers/values';
import type { Numeric } from '../app/records';

/** What LED drivers, their switches and DALI masters tell of themselves and their lamps. */
declare module '../app/records' {
  interface DeviceRecord {
    /** percent; 0 is white. `brightness` is in percent too. */
    warmth?: number;
    /** "on" or "off": the relay in front of the driver */
    powerSource?: string;
    /** the lamp has white and warm light */
    isTypeTwo?: boolean;
    /** 1 when its white and its warm light are wired the other way round */
    swap?: Numeric;
    /** step of the DALI standard, from 0 to 15 */
    fadeTime?: number;
    /** "on" while the driver speaks DALI */
    daliMode?: string;
  }
}

const GREY = [233, 233, 233] as const;
const WHITE = [255, 255, 255] as const;
const WARM = [255, 201, 54] as const;
const UNKNOWN = '#C8C8C8';
/** of a lamp that is off */
export const DEFAULT_DLED_INIT_COLOR = '#a2a2a2';

type Color = readonly number[];
const mix = (from: Color, to: Color, part: number) =>
  from.map((channel, at) => channel + ((to[at] as number) - channel) * part);
const toHex = (color: Color) =>
  `#${color
    .map((channel) => Math.round(channel).toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()}`;

const LEAST = 5;
const atLeast = (percent: Numeric) => Math.min(Math.max(Number(percent), LEAST), 100);

/** The colour in which a lamp is drawn; both values in percent. */
export function getColorForLedValue(
  warmth: Numeric = 0,
  brightness: Numeric = LEAST,
  { isTypeTwo, typeLed }: { isTypeTwo?: boolean; typeLed?: Numeric } = {},
): string {
  const light = atLeast(brightness) / 100;
  const tint = (atLeast(warmth) - LEAST) / (100 - LEAST);
  const gives = (type: number) => equalVal(typeLed, type);
  if (isTypeTwo !== false || gives(TYPE_LED_BOTH_DLED))
    return toHex(mix(GREY, mix(WHITE, WARM, tint), light));
  if (gives(TYPE_LED_WHITE_DLED)) return toHex(mix(GREY, WHITE, light));
  return gives(TYPE_LED_YELLOW_DLED) ? toHex(mix(GREY, WARM, light)) : UNKNOWN;
}

/** A slider's range and the way its thumb can go, in points. */
interface SliderTrack {
  min: number;
  max: number;
  travel: number;
}

export const clamp = (value: number, low: number, high: number) => {
  'worklet';
  return Math.min(Math.max(value, low), high);
};

/** Where the thumb stands for a value. */
export function offsetOf(value: number, { min, max, travel }: SliderTrack) {
  'worklet';
  return max > min && travel > 0 ? clamp((value - min) / (max - min), 0, 1) * travel : 0;
}

/** The whole number under the thumb. */
export function valueAt(offset: number, { min, max, travel }: SliderTrack) {
  'worklet';
  return travel > 0 ? Math.round(min + (clamp(offset, 0, travel) / travel) * (max - min)) : min;
}

/** The value on which a drag may end: not below the limit, but perhaps on 0. */
export function settled(value: number, minLimit: number | undefined, canTurnOff: boolean) {
  'worklet';
  return minLimit === undefined || value >= minLimit || (canTurnOff && value === 0)
    ? value
    : minLimit;
}

/** The next value in a direction, for keys and screen readers. */
export function stepped(
  value: number,
  step: number,
  { min, max }: SliderTrack,
  minLimit: number | undefined,
  canTurnOff: boolean,
) {
  const next = clamp(value + step, min, max);
  const isBelowLimit = minLimit !== undefined && next < minLimit;
  return isBelowLimit && step < 0 && canTurnOff ? 0 : settled(next, minLimit, canTurnOff);
}

// The light from which on a motion sensor takes it for day: 1 to 20 on the wire. Dark rooms differ in the
// first five values, which have the left 60 percent of the slider.

const DARK = 5;
const DARK_END = 60;
const PER_BRIGHT = 40 / 15;

/** Of a position from 0 to 100. */
export const thresholdAt = (position: number): number =>
  position < DARK_END
    ? Math.trunc((position * DARK) / DARK_END) + 1
    : Math.trunc((Math.min(position, 99) - DARK_END) / PER_BRIGHT) + DARK + 1;

export const positionOf = (threshold: number): number =>
  threshold <= DARK
    ? Math.max(0, threshold * (DARK_END / DARK) - 1)
    : Math.trunc((threshold - DARK) * PER_BRIGHT) + DARK_END;

export interface DelayRange {
  /** seconds; the least one is a step when it is left out */
  min?: number;
  max: number;
  step: number;
}

/** The arrows turn over this many seconds before the end. */
const LAST = 10;

/** The delay that an arrow leads to: up with 1, down with -1. */
export function nextDelay(delay: number, direction: 1 | -1, { min, max, step }: DelayRange) {
  const least = min ?? step;
  const most = max - LAST;
  if (direction > 0) return delay < most ? delay + step : least;
  return delay > least ? delay - step : most;
}

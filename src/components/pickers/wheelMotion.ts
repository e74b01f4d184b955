import { clamp } from './sliderValue';

/** How a wheel turns. Positions count rows from the first entry; an endless wheel goes on beyond the last. */
export interface WheelMotion {
  count: number;
  isEndless: boolean;
  /** rows a second for which a thrown wheel turns one row further, and how many at most */
  throwing: readonly [speed: number, most: number];
}

/** The entry that stands at a position. */
export function entryAt(position: number, { count, isEndless }: WheelMotion): number {
  'worklet';
  const row = Math.round(position);
  return isEndless ? ((row % count) + count) % count : clamp(row, 0, count - 1);
}

/** Where a dragged wheel stands: beyond its ends it gives way only a little. */
export function dragged(position: number, { count, isEndless }: WheelMotion): number {
  'worklet';
  const inside = isEndless ? position : clamp(position, 0, count - 1);
  return inside + (position - inside) / 3;
}

/** The row on which a wheel comes to rest that was let go at a position and speed (rows a second). */
export function restOf(position: number, speed: number, motion: WheelMotion): number {
  'worklet';
  const [ofRow, most] = motion.throwing;
  const further = Math.min(Math.floor(Math.abs(speed) / ofRow), most) * Math.sign(speed);
  const row = Math.round(position) + further;
  return motion.isEndless ? row : clamp(row, 0, motion.count - 1);
}

/** The shortest way to an entry. */
export function nearestTo(entry: number, position: number, motion: WheelMotion): number {
  'worklet';
  if (!motion.isEndless) return entry;
  const row = Math.round(position);
  const way = entry - entryAt(row, motion);
  const half = motion.count / 2;
  return row + (way > half ? way - motion.count : way < -half ? way + motion.count : way);
}

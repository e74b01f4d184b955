import type { Span } from '../billingPeriod';

export type Edge = keyof Span;

/** A range of days while the user selects its first and last day. */
export interface SpanChoice {
  start: Date;
  end: Date | null;
  /** whether the next selected day becomes the first or the last day */
  next: Edge;
}

/**
 * Sets the first or the last day, depending on `next`. If the last day would be earlier than the first day, a new range
 * starts instead.
 */
export function withDay({ start, end, next }: SpanChoice, day: Date): SpanChoice {
  if (next === 'end' && day >= start) return { start, end: day, next: 'start' };
  const isStillLast = next === 'start' && !!end && end > day;
  return { start: day, end: isStillLast ? end : null, next: 'end' };
}

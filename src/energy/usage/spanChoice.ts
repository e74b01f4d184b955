import type { Span } from '../billingPeriod';

export type Edge = keyof Span;

/** Some days that somebody is about to choose, one end after the other. */
export interface SpanChoice {
  start: Date;
  end: Date | null;
  /** the end that the next day stands for */
  next: Edge;
}

/** A day before the first one begins anew. */
export function withDay({ start, end, next }: SpanChoice, day: Date): SpanChoice {
  if (next === 'end' && day >= start) return { start, end: day, next: 'start' };
  const isStillLast = next === 'start' && !!end && end > day;
  return { start: day, end: isStillLast ? end : null, next: 'end' };
}

import type { Id } from './records';

export const SUGGESTION_DONE = 'SUGGESTION_DONE';
export const TIMER_TAKEN = 'SUGGESTED_TIMER_TAKEN';

/** A device has been set up in a way that the app may have suggested: then the server hears that it was done. */
export const suggestionDone = (rootId: string) => ({ type: SUGGESTION_DONE, rootId });

/** A timer that the app suggests for a day. */
export interface SuggestedTimer {
  id: Id;
  houseId: Id;
}
/** Somebody has saved a timer as it was suggested: it need not be suggested any more. */
export const timerTaken = (suggestion: SuggestedTimer) => ({ type: TIMER_TAKEN, ...suggestion });

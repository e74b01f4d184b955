export interface LiftedFinger {
  /** A long press has done its work: lifting the finger presses nothing, not even on a page that has just opened. */
  ignoreNext(): void;
}

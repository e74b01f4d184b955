export interface TouchRelease {
  /**
   * Call it after a long press: lifting the finger then presses nothing, not even on a screen that has just opened.
   */
  ignoreNext(): void;
}

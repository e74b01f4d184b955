export interface TouchRelease {
  /**
   * Call this after a long press: lifting the finger then has no effect, even on a screen that has just opened.
   */
  ignoreNext(): void;
}

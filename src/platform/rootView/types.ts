/** What shows where no screen has drawn yet: at the start, and while screens move or the phone turns. */
export interface RootView {
  /** The phone remembers the colour for the next start. */
  setColor(color: string): void;
  /**
   * Scrolls to the field in use when the keyboard takes its part of the page. Only browsers need it: phones
   * scroll by themselves.
   */
  keepFieldInSight(): void;
}

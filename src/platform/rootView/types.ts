/** What shows where no screen has drawn yet: at the start, and while screens move or the phone turns. */
export interface RootView {
  /** The phone remembers the colour for the next start. */
  setColor(color: string): void;
}

/** What lies below all screens. */
export interface RootView {
  /**
   * What shows where no screen has drawn yet: at the start, and while screens move or the phone turns. The phone
   * remembers the colour for the next start.
   */
  setColor(color: string): void;
  /** the language of all texts, for who reads them aloud and for where their lines end */
  setLanguage(language: string): void;
}

export interface PhoneKeyboard {
  /**
   * How much of the window's end the keyboard covers, in points, the phone's bar below it included. The field in
   * use is kept in sight. Browsers shrink the page instead: there it is always 0.
   */
  useHeight(barBelow: number): number;
}

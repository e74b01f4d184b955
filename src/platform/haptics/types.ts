export interface Haptics {
  /** one short vibration; a phone that cannot vibrate does nothing */
  tap(): void;
}

export interface CrashReports {
  /**
   * Sends a message, without secrets, to the crash-reporting service at `address`. Never throws; does nothing without an
   * address.
   */
  report(address: string, message: string): void;
  /** Reports errors and rejected promises that the app does not handle. */
  onUnhandled(listener: (error: unknown) => void): void;
}

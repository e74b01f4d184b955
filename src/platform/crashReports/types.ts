export interface CrashReports {
  /** Tells the crash-reporting service at `address`. Never fails; without an address it does nothing. */
  report(address: string, message: string): void;
}

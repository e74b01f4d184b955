/**
 * Texts that are there at once, encrypted on the phone. The home-screen widgets and the car read the same store: its
 * key lies in the phone's credential storage under "syncStoreKey".
 */
export interface SyncStore {
  /** To be awaited before the first text is read. */
  open(): Promise<void>;
  get(key: string): string | undefined;
  set(key: string, text: string): void;
  delete(key: string): void;
}

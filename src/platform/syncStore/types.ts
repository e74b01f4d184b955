/**
 * Encrypted texts that can be read synchronously. The home screen widgets and the car app read them too, with the key
 * "syncStoreKey" from the phone's credential storage.
 */
export interface SyncStore {
  /** Opens the store. Await this before reading the first text. */
  open(): Promise<void>;
  get(key: string): string | undefined;
  set(key: string, text: string): void;
  delete(key: string): void;
}

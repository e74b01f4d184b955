/** Texts that are there at once. The home-screen widgets and the car read the same store. */
export interface SyncStore {
  get(key: string): string | undefined;
  set(key: string, text: string): void;
  delete(key: string): void;
}

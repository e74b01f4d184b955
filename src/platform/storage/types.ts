/** Ordinary key-value storage of the phone. Nothing secret goes in here unsealed (see `vault`). */
export interface PlainStorage {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  keys(): Promise<readonly string[]>;
}

/**
 * Takes the phone into the access point of a device, and back. In which network it is tells the service
 * `network`.
 */
export interface Wifi {
  /** false on phones that leave it to the person */
  canJoin: boolean;
  /** The names of the networks around. Only Android phones tell them; others give none. */
  scan(): Promise<string[]>;
  /**
   * Joins a network by its name and password. Rejects when it is out of reach, takes no such password, or the
   * person refuses.
   */
  join(name: string, password: string): Promise<void>;
  /** Back to the networks that the phone knows. Due after every `join`, also after one that failed. */
  leave(name: string): Promise<void>;
}

export interface Review {
  /** whether the phone can ask for a rating inside the app */
  isAvailable(): Promise<boolean>;
  /** Asks, unless the app store thinks that the person has been asked enough. */
  request(): Promise<void>;
}

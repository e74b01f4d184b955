export interface Shared {
  title: string;
  message: string;
  /** as data addresses */
  pictures: readonly string[];
}

/** The phone's list of apps that take something. */
export interface ShareSheet {
  /** Tells whether the person has given it to one of them. Fails when the list cannot be opened. */
  open(shared: Shared): Promise<boolean>;
}

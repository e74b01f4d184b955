export interface BackKey {
  /**
   * Lets the back key act where the system does not do it by itself. `goBack` tells whether there was
   * anything to go back from; `depth` how many screens lie below the one that shows.
   */
  handle(goBack: () => boolean, depth: () => number): void;
}

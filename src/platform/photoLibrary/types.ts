/** The phone's photos and videos, as every app shows them. */
export interface PhotoLibrary {
  /**
   * Adds a picture or a video, given by its local address or as a data address, to an album or only to the
   * others. Fails when the person does not let the app do so.
   */
  save(address: string, album?: string): Promise<void>;
}

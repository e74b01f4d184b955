export interface Position {
  latitude: number;
  longitude: number;
}
export interface Location {
  /**
   * Where the phone is. Rejects when it doesn't know in time, when location is off, or when the app may not
   * ask. Never opens a dialog.
   */
  current(options: { /** ms */ timeout: number /** ms */; maximumAge: number }): Promise<Position>;
}

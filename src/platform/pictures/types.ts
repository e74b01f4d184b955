/** Points of a picture. */
export interface PictureSize {
  width: number;
  height: number;
}

/** The person chooses one picture and the part of it that counts; it is given in exactly the wanted size. */
export interface Pictures {
  /** From the phone's pictures. Gives the local address of a JPEG file, or null when he chose none. */
  choose(size: PictureSize): Promise<string | null>;
  /** From the camera, which the app must be allowed to use. */
  take(size: PictureSize): Promise<string | null>;
  /** The file is needed no more. */
  discard(uri: string): void;
}

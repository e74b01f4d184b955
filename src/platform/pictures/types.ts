import type { PickedFile } from '../uploads/types';

/** Points of a picture. */
export interface PictureSize {
  width: number;
  height: number;
}

/** A part of a picture, in its points. */
export interface PictureArea extends PictureSize {
  originX: number;
  originY: number;
}

/** of the JPEG files that are made, from 0 to 1 */
export const QUALITY = 0.85;

/** A file as it is, however large. */
export interface MediaFile extends PickedFile {
  /** bytes */
  size: number;
}

/** The person chooses one picture and the part of it that counts; it is given in exactly the wanted size. */
export interface Pictures {
  /** From the phone's pictures. Gives the local address of a JPEG file, or null when he chose none. */
  choose(size: PictureSize): Promise<string | null>;
  /** From the camera, which the app must be allowed to use. */
  take(size: PictureSize): Promise<string | null>;
  /** Photos or videos, at most so many, as they are. The list is empty when he chose none. */
  chooseFiles(kind: 'images' | 'videos', most: number): Promise<MediaFile[]>;
  /** The file is needed no more. */
  discard(uri: string): void;
}

import { bytesToBase64 } from './base64';
import { type DateLike, toDate } from './dates';
import { isIos } from './phone';

/**
 * Whether a text or list is there and empty. Unlike the test of `values.ts`, a missing value and a number
 * are not: an error code of 0 is still one.
 */
export const isTextEmpty = (value: unknown): boolean =>
  (value as { length?: number } | null | undefined)?.length === 0;

const units = [
  [31536000, 'năm'],
  [86400, 'ngày'],
  [3600, 'giờ'],
  [60, 'phút'],
] as const;

/** How long ago it was: "5 phút trước". */
export function getTimeInterval(date: DateLike): string {
  const seconds = Math.floor((Date.now() - toDate(date).getTime()) / 1000);
  if (seconds < 0) return 'vừa xong';
  const [length, unit] = units.find(([length]) => seconds >= length) ?? [1, 'giây'];
  return `${Math.floor(seconds / length)} ${unit} trước`;
}

const VIDEO =
  /.*(?:youtu\.be\/|v\/|embed\/|watch\?|youtube\.com\/user\/[^#]*#(?:[^/]*\/)*)\??v?=?([^#&?]*)/;

/** The id in a video's link; undefined when the link names none. */
export const getIdVideoYoutube = (link: string | null | undefined): string | undefined =>
  link ? VIDEO.exec(link)?.[1] : '';

/** Downloads a picture as a data address. Rejects when it cannot be had. */
export async function encodeB64Img(url: string, headers?: Record<string, string>): Promise<string> {
  const response = await fetch(url, { headers });
  if (!response.ok) throw new Error(`The picture could not be loaded: ${response.status}`);
  // Servers call many pictures "application/octet-stream", which Android does not draw.
  const type = isIos ? response.headers.get('content-type') : 'image/png';
  return `data:${type};base64,${bytesToBase64(new Uint8Array(await response.arrayBuffer()))}`;
}

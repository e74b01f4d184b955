export function bytesToBase64(bytes: ArrayLike<number>): string {
  let text = '';
  for (let index = 0; index < bytes.length; index++) text += String.fromCharCode(bytes[index] ?? 0);
  return btoa(text);
}

export const base64ToBytes = (text: string): Uint8Array =>
  Uint8Array.from(atob(text), (char) => char.charCodeAt(0));

export const isBase64 = (text: string): boolean =>
  /^([A-Za-z0-9+/]{4})*([A-Za-z0-9+/]{4}|[A-Za-z0-9+/]{3}=|[A-Za-z0-9+/]{2}==)$/.test(text);

/** Encodes names in gateway frames and ids in share codes. */
export const encodeBase64Name = (name: string) => bytesToBase64(new TextEncoder().encode(name));
export const decodeBase64Name = (text: string) =>
  isBase64(text) ? new TextDecoder().decode(base64ToBytes(text)) : '';

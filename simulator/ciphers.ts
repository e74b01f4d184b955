import { createCipheriv, createDecipheriv, createHash } from 'node:crypto';

/** AES-128-CBC with PKCS7, as all that travels between the app, the devices and the maker's server. */
export interface Keys {
  key: Buffer;
  iv: Buffer;
}

const keysOf = (key: string, iv: string): Keys => ({ key: Buffer.from(key), iv: Buffer.from(iv) });

/** What an app and a device use before they know anything of each other. */
export const defaultKeys = keysOf('5555555555555555', '5555555555555555');
/** Seals single broker entries. */
export const brokerKeys = keysOf('qzfrwmtvk4bn8hxp', 'tlcwe6rnqzjby3vm');
/** Seals the frames in a gateway's network. */
export const networkKeys = (netkey: string, appkey: string) => keysOf(netkey, appkey);

export function seal(text: string, { key, iv }: Keys): Buffer {
  const cipher = createCipheriv('aes-128-cbc', key, iv);
  return Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
}

/** Throws when the bytes were not sealed with these keys. */
export function open(bytes: Uint8Array, { key, iv }: Keys): string {
  const decipher = createDecipheriv('aes-128-cbc', key, iv);
  return Buffer.concat([decipher.update(bytes), decipher.final()]).toString('utf8');
}

/** The keys of a device: cut out of its id, sealed with the default keys. Zeros fill up what a short id lacks. */
export function keysOfId(id: string): Keys {
  const sealed = Buffer.concat([seal(id, defaultKeys), Buffer.alloc(16)]);
  return { key: sealed.subarray(4, 20), iv: sealed.subarray(12, 28) };
}

export const md5 = (text: string) => createHash('md5').update(text).digest('hex');

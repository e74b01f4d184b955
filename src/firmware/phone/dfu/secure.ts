import { bytesOf, type Loader, type LoaderSort } from './loader';
import type { DfuPackage } from './package';

// The newer loaders take signed programs, in objects that they check one by one.

export const secureLoader: LoaderSort = {
  service: 'fe59',
  control: '8ec90001-f315-4f60-9fb8-838830daea50',
  data: '8ec90002-f315-4f60-9fb8-838830daea50',
  answer: 0x60,
};

const CREATE = 1;
const RECEIPTS = 2;
const CHECKSUM = 3;
const EXECUTE = 4;
const SELECT = 6;

const INIT = 1;
const PROGRAM = 2;

/** how often an object is sent that was damaged on its way */
const ATTEMPTS = 3;

/** The usual CRC-32; `before` is that of the bytes before these. */
export function crc32(bytes: Uint8Array, before = 0): number {
  let crc = ~before;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0);
  }
  return ~crc >>> 0;
}

async function sendObjects(
  loader: Loader,
  type: number,
  bytes: Uint8Array,
  onSent: (sent: number) => void = () => {},
) {
  const longest = (await loader.ask(SELECT, type)).getUint32(0, true);
  let crc = 0;
  for (let at = 0; at < bytes.length; at += longest) {
    const part = bytes.subarray(at, at + longest);
    const wanted = crc32(part, crc);
    const isWhole = async () => {
      await loader.ask(CREATE, type, ...bytesOf(part.length));
      await loader.send(part, (sent) => onSent(at + sent));
      const told = await loader.ask(CHECKSUM);
      return told.getUint32(0, true) === at + part.length && told.getUint32(4, true) === wanted;
    };
    for (let left = ATTEMPTS; !(await isWhole()); left--)
      if (left === 1) throw new Error('The firmware is damaged on its way');
    await loader.ask(EXECUTE);
    crc = wanted;
  }
}

/** The chip starts with its new program once all of it is there. */
export async function sendSecurely(
  loader: Loader,
  { program, init }: DfuPackage,
  onSent: (sent: number) => void,
) {
  // The checksums say enough.
  await loader.ask(RECEIPTS, ...bytesOf(0, 2));
  await sendObjects(loader, INIT, init);
  await sendObjects(loader, PROGRAM, program, onSent);
}

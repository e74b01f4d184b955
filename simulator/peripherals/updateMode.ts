import { type Image, readImage } from '../server/images';
import type { Updating } from './dfuMode';

export const updateService = {
  uuid: '00010203-0405-0607-0809-0a0b0c0d1912',
  write: '00010203-0405-0607-0809-0a0b0c0d2b12',
};

const OPENING = 0x00;
const START = 0x01;
const END = 0x02;
const PACKET = 20;

/** the checksum of Modbus, bit by bit */
function checksum(bytes: Buffer): number {
  let rest = 0xffff;
  for (const byte of bytes)
    for (let bit = 0; bit < 8; bit++) {
      const isOdd = ((rest ^ (byte >> bit)) & 1) === 1;
      rest = isOdd ? (rest >> 1) ^ 0xa001 : rest >> 1;
    }
  return rest;
}

/**
 * A Bluetooth chip that waits for new firmware. It takes packets in their order only, checks each of them, and the
 * whole when it is told that this was the last one. What is wrong it forgets, and keeps what it has.
 */
export class UpdateMode implements Updating {
  readonly service = updateService;
  private parts?: Buffer[];
  private isOpen = false;
  /** what it has got, once all of it is there */
  image?: Image;
  /** what was wrong, for tests */
  fault = '';

  constructor(
    /** the name that it advertises meanwhile */
    readonly name: string,
  ) {}

  take(bytes: Buffer) {
    if (this.fault) return;
    const isFrame = bytes.length !== PACKET && bytes[1] === 0xff;
    if (isFrame && bytes[0] === OPENING) this.isOpen = true;
    else if (isFrame && bytes[0] === START && this.isOpen) this.parts = [];
    else if (isFrame && bytes[0] === END) this.end(bytes);
    else this.add(bytes);
  }

  private add(bytes: Buffer) {
    if (!this.parts || bytes.length !== PACKET) this.fault = 'a packet that nobody expects';
    else if (bytes.readUInt16LE(0) !== this.parts.length)
      this.fault = `packet ${bytes.readUInt16LE(0)} in place of ${this.parts.length}`;
    else if (bytes.readUInt16LE(18) !== checksum(bytes.subarray(0, 18)))
      this.fault = `packet ${this.parts.length} is damaged`;
    else this.parts.push(bytes.subarray(2, 18));
  }

  private end(bytes: Buffer) {
    const last = (this.parts?.length ?? 0) - 1;
    if (bytes.readUInt16LE(2) !== last || bytes.readUInt16LE(4) !== (~last & 0xffff))
      this.fault = 'the end does not fit';
    else this.image = readImage(Buffer.concat(this.parts ?? []));
    if (!this.fault && !this.image) this.fault = 'this is no image';
  }
}

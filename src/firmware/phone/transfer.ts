import { pause } from '../../app/waiting';
import { bluetooth } from '../../platform/bluetooth';

// How new firmware is written into a Bluetooth chip: an opening, numbered packets with checksums, and an end that
// names the last of them. The chip answers nothing to all that.

/** where a chip takes its firmware */
const OTA_SERVICE = '00010203-0405-0607-0809-0a0b0c0d1912';
const OTA_CHARACTERISTIC = '00010203-0405-0607-0809-0a0b0c0d2b12';

const OPENING = Uint8Array.of(0x00, 0xff);
const START = Uint8Array.of(0x01, 0xff);
const END = 0x02;

/** bytes of the image in a packet */
const PART = 16;
/** Packets are numbered with 16 bits. */
const MOST_PACKETS = 0x10000;
export const LONGEST_IMAGE = MOST_PACKETS * PART;

/** CRC-16/MODBUS */
export function crc16(bytes: Uint8Array, length = bytes.length): number {
  let crc = 0xffff;
  for (const byte of bytes.subarray(0, length)) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  }
  return crc;
}

const countOf = (image: Uint8Array) => Math.ceil(image.length / PART);

/** The number, a part of the image, and their checksum; all numbers with their low byte first. */
export function packetOf(image: Uint8Array, index: number): Uint8Array {
  const packet = new Uint8Array(PART + 4).fill(0xff);
  const view = new DataView(packet.buffer);
  view.setUint16(0, index, true);
  packet.set(image.subarray(index * PART, (index + 1) * PART), 2);
  view.setUint16(PART + 2, crc16(packet, PART + 2), true);
  return packet;
}

export function endOf(image: Uint8Array): Uint8Array {
  const last = countOf(image) - 1;
  const frame = Uint8Array.of(END, 0xff, 0, 0, 0, 0);
  const view = new DataView(frame.buffer);
  view.setUint16(2, last, true);
  view.setUint16(4, last ^ 0xffff, true);
  return frame;
}

/**
 * Writes an image into the chip of a connected peripheral. `spacing`: ms between two packets, which chips need to store
 * them. A packet that the phone does not take is given to it once more, before the next one: chips want them in their
 * order. When that fails too, the image has a hole, and the chip must not be told that it is complete.
 */
export async function sendImage(
  peripheralId: string,
  image: Uint8Array,
  spacing: number,
  onPercent: (percent: number) => void,
): Promise<void> {
  const write = (frame: Uint8Array) =>
    bluetooth.writeWithoutResponse(peripheralId, OTA_SERVICE, OTA_CHARACTERISTIC, frame);
  await write(OPENING);
  await write(START);

  const count = countOf(image);
  let next = Date.now();
  let told = 0;
  for (let index = 0; index < count; index++) {
    const early = next - Date.now();
    if (early > 0) await pause(early);
    // One that was late makes none of the others early.
    next = Date.now() + spacing;
    const packet = packetOf(image, index);
    await write(packet).catch(() => write(packet));
    const percent = Math.floor(((index + 1) * 100) / count);
    if (percent > told) onPercent(percent);
    told = percent;
  }
  await write(endOf(image));
}

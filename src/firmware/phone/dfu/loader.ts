import { bluetooth } from '../../../platform/bluetooth';

/** Where a sort of loader is spoken to: orders and answers go over one characteristic, bytes over the other. */
export interface LoaderSort {
  service: string;
  control: string;
  data: string;
  /** begins each answer; the order that it answers and the result follow */
  answer: number;
}

const SUCCESS = 1;
/** ms; a chip may have to erase its memory first */
const PATIENCE = 30_000;
/** bytes of a packet that every phone and chip can pass on */
const PACKET = 20;

/** A connected chip that waits for its new program. */
export class Loader {
  private readonly said: Uint8Array[] = [];
  private waiting?: { hear: (bytes: Uint8Array) => void; fail: (error: Error) => void };
  private hasLeft = false;
  private readonly ends: (() => void)[];

  constructor(
    private readonly id: string,
    private readonly sort: LoaderSort,
  ) {
    this.ends = [
      bluetooth.on('value', (value) => {
        const isFromIt = value.id === id && value.characteristic.toLowerCase() === sort.control;
        if (isFromIt) this.hear(value.bytes);
      }),
      bluetooth.on('disconnected', (event) => {
        if (event.id !== id) return;
        this.hasLeft = true;
        this.waiting?.fail(new Error('The device has left'));
      }),
    ];
  }

  /** Fails when the chip has another sort of loader. */
  open = () => bluetooth.startNotification(this.id, this.sort.service, this.sort.control);
  close() {
    for (const end of this.ends) end();
  }

  private hear(bytes: Uint8Array) {
    if (this.waiting) this.waiting.hear(bytes);
    else this.said.push(bytes);
  }

  /** The next thing that it says. */
  next(): Promise<Uint8Array> {
    const earlier = this.said.shift();
    if (earlier) return Promise.resolve(earlier);
    if (this.hasLeft) return Promise.reject(new Error('The device has left'));
    return new Promise<Uint8Array>((hear, fail) => {
      const timer = setTimeout(() => fail(new Error('The device is silent')), PATIENCE);
      const end = () => {
        clearTimeout(timer);
        this.waiting = undefined;
      };
      this.waiting = {
        hear: (bytes) => {
          end();
          hear(bytes);
        },
        fail: (error) => {
          end();
          fail(error);
        },
      };
    });
  }

  tell = (...order: number[]) =>
    bluetooth.write(this.id, this.sort.service, this.sort.control, Uint8Array.from(order));

  /** What it says to an order, behind the result. Fails when it refuses. */
  async answerTo(order: number): Promise<DataView> {
    for (;;) {
      const said = await this.next();
      if (said[0] !== this.sort.answer || said[1] !== order) continue;
      if (said[2] !== SUCCESS) throw new Error(`The device refuses ${order}: ${said[2]}`);
      return new DataView(said.buffer, said.byteOffset + 3, said.length - 3);
    }
  }

  async ask(order: number, ...more: number[]): Promise<DataView> {
    await this.tell(order, ...more);
    return this.answerTo(order);
  }

  /** Sends bytes in packets; `onPacket` is awaited after each of them, with how many bytes have left. */
  async send(bytes: Uint8Array, onPacket: (sent: number) => unknown = () => {}) {
    for (let at = 0; at < bytes.length; at += PACKET) {
      const packet = bytes.slice(at, at + PACKET);
      await bluetooth.writeWithoutResponse(this.id, this.sort.service, this.sort.data, packet);
      await onPacket(at + packet.length);
    }
  }
}

/** Numbers go with their low byte first. */
export const bytesOf = (number: number, length = 4): number[] =>
  Array.from({ length }, (_, at) => (number >>> (8 * at)) & 0xff);

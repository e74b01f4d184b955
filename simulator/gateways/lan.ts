import { createSocket } from 'node:dgram';
import { createServer, type Socket } from 'node:net';
import { type Keys, open, seal } from '../ciphers';
import type { Frame } from '../devices/device';

/** The phone listens here for gateways in its network; they listen for phones at the other. */
const PHONE_PORT = 8888;
const GATEWAY_PORT = 8889;

/**
 * How messages arrive at the phone. Each is one write, but the network may deliver several at once, or one
 * in pieces.
 */
export type Delivery = 'whole' | 'joined' | 'split';
/** ms */
const HOLD = 20;

/** The frames at the beginning of what has arrived, and the bytes that are left. */
function cut(bytes: Buffer, keys: Keys): { frames: Frame[]; rest: Buffer } {
  for (let end = 16; end <= bytes.length; end += 16)
    try {
      const frame = JSON.parse(open(bytes.subarray(0, end), keys));
      const { frames, rest } = cut(bytes.subarray(end), keys);
      return { frames: [frame, ...frames], rest };
    } catch {
      // The message is longer.
    }
  return { frames: [], rest: bytes };
}

/** A phone that is connected. */
export class Phone {
  private queue: Buffer[] = [];
  private heard: Buffer = Buffer.alloc(0);

  constructor(
    private socket: Socket,
    private delivery: Delivery,
  ) {
    socket.setNoDelay(true);
  }

  read(bytes: Buffer, keys: Keys): Frame[] {
    const { frames, rest } = cut(Buffer.concat([this.heard, bytes]), keys);
    this.heard = rest;
    return frames;
  }

  write(bytes: Buffer) {
    if (this.delivery === 'whole') return void this.socket.write(bytes);
    this.queue.push(bytes);
    if (this.queue.length === 1) setTimeout(() => this.flush(), HOLD);
  }

  private flush() {
    const all = Buffer.concat(this.queue.splice(0));
    if (this.socket.destroyed) return;
    if (this.delivery === 'joined') return void this.socket.write(all);
    const middle = Math.floor(all.length / 2) + 5;
    this.socket.write(all.subarray(0, middle));
    setTimeout(() => this.socket.write(all.subarray(middle)), HOLD);
  }
}

export interface LanPlace {
  /** the gateway's own address in the network of the house */
  address: string;
  /** that of the phone */
  phone: string;
  delivery?: Delivery;
  /** ms between two announcements */
  every?: number;
}

interface Speaker {
  /** what the gateway says of itself at this moment */
  announcement(): Buffer;
  hear(frame: Frame, phone: Phone): void;
  keys: Keys;
}

/** Puts a gateway into the local network: it announces itself there and takes connections of phones. */
export async function joinLan(
  { address, phone: phoneAddress, delivery = 'whole', every = 1000 }: LanPlace,
  speaker: Speaker,
) {
  const sockets = new Set<Socket>();
  const phones = new Set<Phone>();
  const server = createServer((socket) => {
    const phone = new Phone(socket, delivery);
    sockets.add(socket);
    phones.add(phone);
    socket.on('data', (bytes) => {
      for (const frame of phone.read(bytes, speaker.keys)) speaker.hear(frame, phone);
    });
    // A phone that leaves the network ends its connection without a word.
    socket.on('error', () => {});
    socket.on('close', () => {
      sockets.delete(socket);
      phones.delete(phone);
    });
  });
  await new Promise<void>((ready, fail) => {
    server.once('error', fail);
    server.listen(GATEWAY_PORT, address, ready);
  });

  const voice = createSocket('udp4');
  await new Promise<void>((ready) => voice.bind(0, address, ready));
  const announce = (bytes = speaker.announcement()) => voice.send(bytes, PHONE_PORT, phoneAddress);
  const timer = setInterval(announce, every);
  timer.unref();

  return {
    announce,
    say: (bytes: Buffer) => {
      for (const phone of phones) phone.write(bytes);
    },
    /** Ends all connections, as when the gateway loses its power for a moment. */
    hangUp: () => {
      for (const socket of sockets) socket.destroy();
    },
    async leave() {
      clearInterval(timer);
      voice.close();
      for (const socket of sockets) socket.destroy();
      await new Promise((done) => server.close(done));
    },
  };
}
export type Lan = Awaited<ReturnType<typeof joinLan>>;

export const sealed = (frame: Frame, keys: Keys) => seal(JSON.stringify(frame), keys);

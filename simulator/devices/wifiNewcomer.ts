import { createSocket } from 'node:dgram';
import { brokerKeys, defaultKeys, open, seal } from '../ciphers';
import type { Device } from './device';

// The phone's ports.
const JOINED = 8887;
const SETTINGS = 8888;
/** the device's own */
const OWN_PORT = 49_999;
/** ms */
const REPEATS = 500;

/** How a device takes its settings in the home network: newer ones by a form, the oldest in datagrams. */
export type Generation = 'form' | 'json' | 'datagram';

export interface Place {
  /** the phone's address in the network of the house */
  phone: string;
  /** the one that the device will get there */
  address: string;
  generation?: Generation;
  /** It has its topic: from now on it hears commands there. */
  onTopic: (topic: string) => void;
}

/**
 * A device that has no network yet. It sees to which groups phones send, and reads the name and the password of
 * the Wi-Fi from that.
 */
export class WifiNewcomer {
  /** what it has been told of the Wi-Fi */
  wifi?: { ssid: string; pass: string };
  /** the answer to its settings; anything else than 1 refuses them */
  result = 1;

  private heard = new Map<number, number[]>();
  private timer?: NodeJS.Timeout;

  constructor(
    readonly device: Device,
    readonly place: Place,
  ) {}

  /** "239.<number>.<byte>.<byte>"; number 0 holds the length. */
  overhear(group: string) {
    const [, number = 0, ...bytes] = group.split('.').map(Number);
    this.heard.set(number, bytes);
    const length = this.heard.get(0)?.[1] ?? 0;
    if (this.wifi || !length || this.heard.size < length / 2 + 1) return;
    const sealed = Array.from({ length: length / 2 }, (_, at) => this.heard.get(at + 1) ?? []);
    this.wifi = JSON.parse(open(Buffer.from(sealed.flat()), defaultKeys));
    this.join();
  }

  private join() {
    const { phone, address, generation } = this.place;
    const socket = createSocket('udp4');
    const tell = (text: string, port: number, then?: () => void) =>
      socket.send(seal(text, defaultKeys), port, phone, then);
    socket.on('message', (bytes) => {
      this.leave();
      this.place.onTopic(JSON.parse(open(bytes, defaultKeys)).topicSub);
    });
    socket.bind(OWN_PORT, address, () => {
      const isSilent = generation !== 'datagram';
      tell('joined', JOINED, () => isSilent && this.leave());
      if (isSilent) return;
      this.timer = setInterval(() => tell(`cmd1_${this.device.id}_1`, SETTINGS), REPEATS);
    });
    this.leave = () => {
      this.leave = () => {};
      clearInterval(this.timer);
      socket.close();
    };
  }
  leave = () => {};

  /** Its own HTTP server; undefined for what it does not know. */
  answer(path: string, fields: Record<string, string>): object | undefined {
    const { generation = 'form' } = this.place;
    if (!this.wifi || generation === 'datagram') return;
    if (generation === 'json') {
      if (path === '') return { id: this.device.id };
      if (path !== 'setting/') return;
      this.place.onTopic(fields.sub ?? '');
      return { result: 'ok' };
    }
    if (path === 'v4/info') return { root_id: this.device.id };
    if (path !== 'v4/config') return;
    if (this.result === 1)
      this.place.onTopic(open(Buffer.from(fields.sub ?? '', 'base64'), brokerKeys));
    return { result: this.result };
  }
}

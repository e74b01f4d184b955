import { defaultKeys, type Keys, open, seal } from '../ciphers';
import type { Device, Frame } from '../devices/device';
import type { Updating } from './dfuMode';

export interface Service {
  uuid: string;
  write: string;
  notify: string;
}

/** How a sort of device is found and spoken to over Bluetooth. */
export interface Sort {
  service: Service;
  /** the name it advertises; it may say that the device waits for its set-up */
  name: (device: Device, isNew: boolean) => string;
  /** advertises its id as mesh devices do, in place of its address */
  hasMeshData?: boolean;
  /** further data that it advertises, by service */
  tells?: (device: Device) => Record<string, { bytes: number[] }>;
  /** says at its set-up under which address phones will find it, and needs no network */
  tellsAddress?: boolean;
  /** takes commands without a session */
  isOpen?: boolean;
  /** speaks in plain words */
  isPlain?: boolean;
  /** those of its link, when it speaks to phones under others than to the world */
  keys?: Keys;
}

/**
 * How a peripheral behaves.
 * - silent: takes everything and answers nothing
 * - late: answers when nobody waits any more
 * - lying: says what it should not, in plain words and in its one-time password
 */
export type Mood = 'well' | 'silent' | 'late' | 'lying';

/** The phone at the other end of a link. */
export interface Phone {
  value(service: Service, bytes: Buffer): void;
  lost(): void;
}

/** ms from a frame to its answer, and between two notifications */
const PACE = 40;
const LATE = 8000;
const GAP = 5;
/** what a notification holds before the phone asks for more */
const SHORT = 20;
const LONGEST = 244;

/** No Wi-Fi has so short a password. */
const isWrong = (password: string) => password !== '' && password.length < 8;

// Codes of the session.
const START = 35;
const ANSWER = 36;
/** asks a mesh device to work without a gateway */
const ALONE = 31;

/** The Bluetooth side of a device. It has one link at a time, and is silent on the air meanwhile. */
export class Peripheral {
  readonly address: string;
  mood: Mood = 'well';
  isNear = true;
  /** connections that fail before one holds */
  refusals = 0;
  /** how often a phone has tried to connect */
  attempts = 0;
  /** every frame of a phone that it could open, newest last */
  readonly heard: Frame[] = [];
  /** it was never set up, and waits for that */
  isNew = false;

  /** Waits for new firmware, and does nothing else meanwhile. */
  update?: Updating;

  phone?: Phone;
  private length = SHORT;
  private password = 0;
  private isTrusted = false;
  private isNotifying = false;
  private pieces: Buffer[] = [];
  private readonly keys: Keys;

  constructor(
    readonly device: Device,
    readonly sort: Sort,
  ) {
    const digits = device.id.slice(-12).match(/../g) ?? [];
    this.address = digits.join(':').toUpperCase();
    this.keys = sort.keys ?? device.keys;
    device.onSay = (said) => {
      const text = JSON.stringify(said);
      if (this.isTrusted) this.notify(sort.isPlain ? Buffer.from(text) : seal(text, this.keys));
    };
  }

  advertisement() {
    const { device, sort } = this;
    const address = this.address.split(':').map((byte) => Number.parseInt(byte, 16));
    return {
      localName: this.update?.name ?? sort.name(device, this.isNew),
      isConnectable: true,
      manufacturerData: { bytes: [0x59, 0x00, ...address.reverse()] },
      serviceData: {
        ...(sort.hasMeshData && {
          '1827': { bytes: [...Buffer.from(device.id, 'hex'), 0, 0] },
        }),
        ...sort.tells?.(device),
      },
    };
  }

  /** Gives what went wrong, or nothing. */
  connect(phone: Phone): string | undefined {
    this.attempts++;
    if (!this.isNear) return 'Connection timeout';
    if (this.phone && this.phone !== phone) return 'Connected to another phone';
    if (this.refusals > 0) {
      this.refusals--;
      return 'Connection error 133';
    }
    this.phone = phone;
    this.length = SHORT;
    this.isTrusted = !!this.sort.isOpen;
  }

  /** Ends the link; the phone notices. */
  leave() {
    const { phone } = this;
    this.phone = undefined;
    this.isNotifying = false;
    this.isTrusted = false;
    this.pieces = [];
    phone?.lost();
  }

  listen() {
    this.isNotifying = true;
  }

  setMtu(size: number) {
    this.length = Math.min(size - 3, LONGEST);
  }

  hear(bytes: Buffer) {
    const frame = this.read(bytes);
    if (!frame) return;
    this.heard.push(frame);
    const code = frame[this.device.frameKey];
    if (this.isNew && 'cmd' in frame) this.beSetUp(frame);
    else if (this.isNew && this.sort.hasMeshData) this.join(frame);
    else if (code === START) this.challenge(frame);
    else if (code === ANSWER) this.admit(frame);
    // A new one can be tried out before it has an owner.
    else if ((this.isTrusted || this.isNew) && this.mood !== 'silent')
      setTimeout(() => this.device.answer(frame), PACE);
  }

  private read(bytes: Buffer): Frame | undefined {
    const isPlain = this.sort.isPlain || (this.isNew && this.sort.hasMeshData && bytes[0] === 0x7b);
    try {
      return JSON.parse(isPlain ? bytes.toString() : open(bytes, this.keys));
    } catch {
      // Sealed for somebody else.
    }
  }

  private answer(frame: Frame, wait = 0) {
    if (this.mood === 'silent') return;
    const bytes = seal(JSON.stringify(frame), this.keys);
    setTimeout(() => this.notify(bytes), wait + (this.mood === 'late' ? LATE : PACE));
  }

  /** Takes its network and its topics from the phone. */
  private beSetUp(frame: Frame) {
    const { cmd } = frame;
    if (cmd === 1) {
      this.answer({
        ...{ cmd, type: this.device.model.kind, device_id: this.device.id },
        ...(this.sort.tellsAddress && { mac: this.address.split(':').reverse().join(':') }),
      });
      if (this.sort.tellsAddress) return;
      this.answer({ cmd: 2, wfs: [{ ssid: 'Neighbours', rssi: -78 }] }, PACE);
      this.answer({ cmd: 2, wfs: [{ ssid: 'Lan home', rssi: -45 }] }, 2 * PACE);
    } else if (cmd === 3) {
      const { ssid, pass = '' } = frame;
      this.answer({ cmd });
      if (ssid && isWrong(String(pass))) return;
      this.answer({ cmd: 4 }, 5 * PACE);
      this.device.model.events?.join?.(this.device, frame);
      this.isNew = false;
    } else if (cmd === 4) {
      // A lock needs no network.
      this.isNew = false;
      this.isTrusted = true;
    }
  }

  /** Takes the keys of a gateway's network, in plain words, or learns to work without one. */
  private join({ gateway }: Frame) {
    const { id, model } = this.device;
    const isAlone = gateway === ALONE;
    const reply = isAlone ? { ver: model.version, bat: 90 } : { devkey: 'f0e1d2c3b4a59687' };
    const text = JSON.stringify({ gateway, device_id: id, ...reply });
    setTimeout(() => this.notify(isAlone ? seal(text, defaultKeys) : Buffer.from(text)), PACE);
  }

  private challenge({ u }: Frame) {
    const { frameKey } = this.device;
    this.password = 1000 + ((this.password * 7 + 1237) % 9000);
    if (this.mood === 'lying') {
      const plain = JSON.stringify({ [frameKey]: 0, action: 1 });
      this.notify(Buffer.from(plain));
      this.notify(seal(plain, defaultKeys));
    }
    const otp = this.mood === 'lying' ? '1,"admin":1' : this.password;
    this.answer({ [frameKey]: START, u, otp });
  }

  private admit({ otp }: Frame) {
    if (otp !== this.password) return;
    this.isTrusted = true;
    this.answer({ [this.device.frameKey]: ANSWER });
  }

  /** Says something in as many notifications as it takes. */
  notify(bytes: Buffer) {
    if (!this.phone || !this.isNotifying) return;
    const isBusy = this.pieces.length > 0;
    for (let at = 0; at < bytes.length; at += this.length)
      this.pieces.push(bytes.subarray(at, at + this.length));
    if (!isBusy) this.flush();
  }

  private flush() {
    const [piece] = this.pieces;
    if (!piece) return;
    this.phone?.value(this.sort.service, piece);
    setTimeout(() => {
      this.pieces.shift();
      this.flush();
    }, GAP);
  }
}

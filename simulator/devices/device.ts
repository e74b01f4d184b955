import { type Keys, keysOfId, open, seal } from '../ciphers';

/** A command or a reply: the member named after the device's kind holds the code. */
export type Frame = Record<string, unknown>;

/**
 * What a device does when it hears a code. It changes `device.state` and gives the members of its reply,
 * which goes out under the same code; without any it stays silent. One that needs time is a generator:
 * it yields pauses in ms, and reports what happens meanwhile.
 */
export type Answer<S> = (
  device: Device<S>,
  frame: Frame,
) => Frame | undefined | Generator<number, Frame | undefined>;

/** A sort of device, as data. All devices of a sort share it; what one of them remembers is its state. */
export interface Model<S> {
  /** text of the kind; it also stands in the ids of its devices */
  kind: string;
  /** `type` of its records on the server */
  type: string;
  /** the member of its frames that holds the code, where that is not the kind */
  frameKey?: string;
  /** seals its words into text, as devices with a SIM card do */
  isText?: boolean;
  /** firmware, as a number */
  version: number;
  /** out of the box */
  state: (channels: number) => S;
  /** what the server shows as the value of a channel (from 1) */
  value: (state: S, channel: number) => string;
  answers: Record<number, Answer<S>>;
  /**
   * What people and the weather do to it, by name: a switch that is pressed, a door that is opened. `minute`
   * comes with every minute that begins, for devices with a clock.
   */
  events?: Record<string, (device: Device<S>, value?: unknown) => void>;
}

/**
 * How a device is today.
 * - silent: hears nothing and says nothing
 * - late: answers when nobody waits any more
 * - noisy: says everything three times, with words in between that nobody knows
 * - wrong: answers in bytes that cannot be opened
 */
export type Mood = 'well' | 'silent' | 'late' | 'noisy' | 'wrong';

/** ms from a command to its answer */
const PACE = 60;
const LATE = 4500;
/** ms for which a device is in no Wi-Fi while it changes to another one */
const AWAY = 800;
/** codes that all devices with a Wi-Fi have */
const SET_WIFI = 128;
const INFO = 105;
/** a code that no device has */
const NONSENSE = 9999;

export interface Place {
  id: string;
  channels: number;
  publish: (topic: string, bytes: Buffer) => void;
  /** those of the network it belongs to, when it has none of its own */
  keys?: Keys;
  /** what all its frames say, as its address in that network */
  mark?: Frame;
}

// biome-ignore lint/suspicious/noExplicitAny: a house holds devices with states of all types
export class Device<S = any> {
  readonly id: string;
  readonly channels: number;
  /** commands arrive here; replies leave on the same topic with "/ok" behind it */
  topic = '';
  state: S;
  mood: Mood = 'well';
  /** every frame it could open, newest last */
  readonly received: Frame[] = [];
  readonly keys: Keys;
  /** hears all that it says, beside the broker: the phone that is linked to it */
  onSay?: (frame: Frame) => void;

  /** the server reads along */
  onReport?: (frame: Frame) => void;

  /** the build of its second chip, where it has one */
  second?: number;

  /** the Wi-Fi that a phone has told it */
  ssid?: string;

  constructor(
    /** it gets another one with new firmware */
    public model: Model<S>,
    private place: Place,
  ) {
    this.id = place.id;
    this.channels = place.channels;
    this.state = model.state(place.channels);
    this.keys = place.keys ?? keysOfId(place.id);
  }

  get frameKey() {
    return this.model.frameKey ?? this.model.kind;
  }

  hear(bytes: Buffer) {
    if (this.mood === 'silent') return;
    let frame: Frame;
    try {
      const isText = this.model.isText && /^[\w+/]+=*$/.test(bytes.toString());
      frame = JSON.parse(open(isText ? Buffer.from(bytes.toString(), 'base64') : bytes, this.keys));
    } catch {
      return;
    }
    this.received.push(frame);
    setTimeout(() => this.answer(frame), this.mood === 'late' ? LATE : PACE);
  }

  /** Does what a frame asks, as if it had just been heard. */
  answer(frame: Frame) {
    const code = frame[this.frameKey] as number;
    if (code === SET_WIFI && frame.ssid) return this.changeWifi(String(frame.ssid));
    const result = this.model.answers[code]?.(this, frame);
    if (result && 'next' in result && typeof result.next === 'function')
      this.goOn(code, result as Generator<number, Frame | undefined>);
    else if (result) this.report(code, result as Frame);
  }

  /** It is heard again when it has joined the other one. */
  private changeWifi(ssid: string) {
    const { mood } = this;
    this.mood = 'silent';
    setTimeout(() => {
      Object.assign(this, { mood, ssid });
      this.answer({ [this.frameKey]: INFO });
    }, AWAY);
  }

  private goOn(code: number, work: Generator<number, Frame | undefined>) {
    const { value, done } = work.next();
    if (!done) setTimeout(() => this.goOn(code, work), value);
    else if (value) this.report(code, value);
  }

  /** Says something, asked or not. */
  report(code: number, members: Frame = {}) {
    if (this.mood === 'silent') return;
    const say = (frame: Frame) => {
      const sealed = seal(JSON.stringify(frame), this.keys);
      const bytes = this.model.isText ? Buffer.from(sealed.toString('base64')) : sealed;
      if (this.mood === 'wrong') bytes.reverse();
      this.place.publish(`${this.topic}/ok`, bytes);
      this.onSay?.(frame);
      this.onReport?.(frame);
    };
    const frame = { [this.frameKey]: code, ...this.place.mark, ...members };
    if (this.ssid && frame.ssid) frame.ssid = this.ssid;
    say(frame);
    if (this.mood !== 'noisy') return;
    say({ [this.frameKey]: NONSENSE, junk: [null, {}] });
    say(frame);
    say(frame);
  }
}

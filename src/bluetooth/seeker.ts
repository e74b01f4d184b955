import type { Link } from './links';

/** Links one device, for a screen that deals with this device alone. */
export abstract class Seeker {
  static readonly STATE_CONNECT_NONE = -1;
  // From here on it is busy, up to STATE_CONNECT_DONE.
  static readonly STATE_CONNECT_START = 0;
  /** looks around */
  static readonly STATE_CONNECT_DO = 1;
  /** connected, and about to speak with the device */
  static readonly STATE_CONNECT_NOTIFY_START = 2;
  static readonly STATE_CONNECT_START_CONNECT = 3;
  static readonly STATE_CONNECT_DONE = 4;
  /** has looked around in vain */
  static readonly STATE_CONNECT_STOP = 5;
  static readonly STATE_CONNECT_TIMEOUT = 6;
  static readonly STATE_CONNECT_FAIL = 7;
  static readonly STATE_DEVICE_DISCONNECT = 9;

  state: number = Seeker.STATE_CONNECT_NONE;
  protected link: Link | null = null;
  private onState: ((state: number) => void) | null = null;

  /** Who is told how far it is; the last listener counts. */
  onChangerStateConnection(listener: ((state: number) => void) | null) {
    this.onState = listener;
  }

  protected report(state: number) {
    this.state = state;
    this.onState?.(state);
  }

  /** Ends what it does, without a word. */
  protected letGo() {
    const { link } = this;
    this.link = null;
    link?.close();
  }

  disconnect() {
    this.letGo();
    this.report(Seeker.STATE_CONNECT_NONE);
  }
}

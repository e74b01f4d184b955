import { ERROR_CANNOT_CONNECT_DEVICE, ERROR_WRITE_BLE } from '../app/constants/bluetooth';
import type { DeviceRecord } from '../app/records';
import type { Frame } from '../device/family';
import { getDeviceListByRootID } from '../device/lookup';
import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';
import { askForLongFrames, disconnectBluetooth, failAs, openPipe, writeTo } from './gatt';
import { linkClosed, linkOpened } from './linkState';
import { type Opening, openControl } from './openings';
import { author_Connection, FrameReader } from './protocol';
import { bleReplied } from './replies';

const links = new Map<string, Link>();

export const allLinks = (): Link[] => [...links.values()];
/** The link to a peripheral. One that has none is free to be connected. */
export const linkTo = (peripheralId: string): Link | undefined => links.get(peripheralId);
/** The devices of the house that take commands over Bluetooth now. */
export const openLinks = (): DeviceLink[] =>
  allLinks().filter((link): link is DeviceLink => link instanceof DeviceLink && link.isOpen);

export const valueNotified = ({ id, bytes }: { id: string; bytes: Uint8Array }) =>
  links.get(id)?.take(bytes);
export const peripheralLeft = ({ id }: { id: string }) => links.get(id)?.lose();

/** ms after which the first word is said again */
const REPEAT = 200;

interface LinkEvents {
  onFrame?: (frame: Frame) => void;
  /** `isLoss`: the peripheral has left by itself. */
  onEnd?: (isLoss: boolean) => void;
}

/** The phone's one connection to a peripheral. Who makes it alone reads what comes over it. */
export class Link {
  private reader?: FrameReader;
  isConnected = false;

  /** `rootId`: who the peripheral is, as far as it is known */
  constructor(
    readonly peripheral: Peripheral,
    readonly rootId: string,
    private events: LinkEvents = {},
  ) {}

  get id(): string {
    return this.peripheral.id;
  }
  get isEnded(): boolean {
    return links.get(this.id) !== this;
  }

  /** When it fails the peripheral stays taken, so that it can be tried again. */
  async connect(): Promise<void> {
    links.set(this.id, this);
    await bluetooth.connect(this.id).catch(failAs(ERROR_CANNOT_CONNECT_DEVICE));
    if (this.isEnded) {
      // Let go meanwhile.
      if (!links.has(this.id)) disconnectBluetooth(this.id);
      throw new Error('The link is no longer wanted');
    }
    this.isConnected = true;
  }

  /** Makes ready for frames and says the first one. */
  async open({ pipe, read, first, errors }: Opening): Promise<void> {
    this.reader = new FrameReader(read);
    await openPipe(this.id, pipe, errors);
    await askForLongFrames(this.id);
    if (!first) return;
    const bytes = first.cipher.seal(first.text);
    const say = () => writeTo(this.id, first.pipe, bytes);
    if (first.isRepeated)
      setTimeout(() => {
        if (!this.isEnded) say().catch(() => {});
      }, REPEAT);
    await say().catch(say).catch(failAs(ERROR_WRITE_BLE));
  }

  take(bytes: Uint8Array) {
    const frame = this.reader?.take(bytes);
    if (!frame) return;
    try {
      this.onFrame(frame);
    } catch {
      // A frame that its reader cannot take must not end the link.
    }
  }

  /** The peripheral says that it has left, also when a connection to it fails. */
  lose() {
    if (this.isConnected) this.end(true);
  }

  close() {
    if (this.isEnded) return;
    this.end(false);
    disconnectBluetooth(this.id);
  }

  private end(isLoss: boolean) {
    if (this.isEnded) return;
    links.delete(this.id);
    if (this.isConnected) this.onEnd(isLoss);
  }

  protected onFrame(frame: Frame) {
    this.events.onFrame?.(frame);
  }
  protected onEnd(isLoss: boolean) {
    this.events.onEnd?.(isLoss);
  }
}

/** ms within which a device opens its session, or is let go: while it is linked nobody can find it */
const PATIENCE = 8000;

interface DeviceLinkEvents {
  /** The device takes commands. */
  onOpen?: () => void;
  onEnd?: (isLoss: boolean) => void;
}

/** A link to a device of the house. It keeps the device's records up to date. */
export class DeviceLink extends Link {
  isOpen = false;
  private patience?: ReturnType<typeof setTimeout>;
  private report: Frame = {};

  constructor(
    peripheral: Peripheral,
    private found: DeviceRecord,
    private on: DeviceLinkEvents = {},
  ) {
    super(peripheral, found.root_id);
  }

  /** The record as it is now. A device under test has none in the house. */
  get device(): DeviceRecord {
    return getDeviceListByRootID(this.rootId)[0] ?? this.found;
  }

  async openSession(): Promise<void> {
    this.patience = setTimeout(() => disconnectBluetooth(this.id), PATIENCE);
    const opening = openControl(this.peripheral, this.device);
    await this.open(opening);
    if (!opening.first) this.opened();
  }

  private opened() {
    if (this.isOpen) return;
    this.isOpen = true;
    clearTimeout(this.patience);
    linkOpened(this.device, this.peripheral);
    this.on.onOpen?.();
  }

  protected onFrame(frame: Frame) {
    const code = bleReplied(this.device, this.peripheral, frame, this.report);
    if (code === author_Connection) this.opened();
  }

  protected onEnd(isLoss: boolean) {
    clearTimeout(this.patience);
    if (this.isOpen) linkClosed(this.device, this.id);
    this.on.onEnd?.(isLoss);
  }
}

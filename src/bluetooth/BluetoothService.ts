import { FlagGlobalSlock } from '../app/flags';
import { pause } from '../app/waiting';
import { FunctionCustom } from '../device/FunctionCustom';
import { getRootIdByPeripheral } from '../device/helpers/bluetoothNames';
import { getDeviceListByRootID } from '../device/lookup';
import type { Peripheral } from '../platform/bluetooth/types';
import { getRootTypeByRootID } from './adverts';
import { BluetoothConfigCmd, BluetoothConfigHandler, type ConfigListener } from './configuration';
import { writeTo } from './gatt';
import { Link, linkTo } from './links';
import { lockLeft } from './lock';
import { openSetUp } from './openings';
import { controlPipe, ownKey } from './protocol';
import { bleReplied } from './replies';
import { Seeker } from './seeker';

/** ms after which the listener is told whether there is a connection */
const REPORT = 1500;
/** ms that a new lock takes to listen */
const WAKE = 1000;

/** Speaks with a new device while it is set up. */
export class BluetoothHandlerScan extends Seeker {
  private timer?: ReturnType<typeof setTimeout>;
  private onFrame: ConfigListener | null = null;

  /** Who hears what it says; the last listener counts. */
  onHandleUpdateValueForCharacteristic(listener: ConfigListener | null) {
    this.onFrame = listener;
  }

  /** Connects a device that was found. One that fails is tried once more. */
  async connectDevice(peripheral: Peripheral, retry = true): Promise<void> {
    if (linkTo(peripheral.id)) return;
    this.letGo();
    this.report(Seeker.STATE_CONNECT_START);
    this.timer = setTimeout(() => {
      const { state } = this;
      this.onFrame?.({ cmd: BluetoothConfigCmd.KEY_RES_STATE_CONNECT, connected: state });
      // The listener may have tried it again by itself.
      if (retry && this.state === Seeker.STATE_CONNECT_NONE) this.connectDevice(peripheral, false);
    }, REPORT);

    const rootId = getRootIdByPeripheral(peripheral);
    const read = BluetoothConfigHandler(
      (frame) => this.onFrame?.(frame),
      (text) => this.sendCmd(text, rootId),
    );
    const link: Link = new Link(peripheral, rootId, {
      onFrame: (frame) => {
        if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO) this.report(Seeker.STATE_CONNECT_DONE);
        // A lock that has just been registered speaks as a device of the house already.
        const [lock] = Object.keys(frame).some(FunctionCustom.isTypeSlock)
          ? getDeviceListByRootID(rootId)
          : [];
        if (lock) bleReplied(lock, peripheral, frame);
        else read(frame);
      },
      onEnd: () => {
        lockLeft(peripheral.id);
        this.forget(link);
      },
    });
    this.link = link;
    try {
      await link.connect();
      this.report(Seeker.STATE_CONNECT_NOTIFY_START);
      const { first, ...opening } = openSetUp(peripheral);
      await link.open(opening);
      if (FunctionCustom.isTypeSlock(getRootTypeByRootID(rootId)))
        FlagGlobalSlock.slockDevicePeripheral = peripheral;
      await pause(WAKE);
      if (first) await this.sendCmd(first.text, rootId);
    } catch {
      this.forget(link);
    }
  }

  private forget(link: Link) {
    link.close();
    if (this.link !== link) return;
    this.link = null;
    this.report(Seeker.STATE_CONNECT_NONE);
  }

  protected letGo() {
    clearTimeout(this.timer);
    super.letGo();
  }

  /** Speaks to the linked device, under the key of its root id. */
  async sendCmd(text: string, rootId: string) {
    if (this.link)
      await writeTo(this.link.id, controlPipe, ownKey(rootId).seal(text)).catch(() => {});
  }
}

export const BluetoothService = new BluetoothHandlerScan();

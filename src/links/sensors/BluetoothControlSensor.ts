import type { DeviceRecord } from '../../app/records';
import { getLocalNameByPeripheral } from '../../bluetooth/adverts';
import { writeTo } from '../../bluetooth/gatt';
import { Link, linkTo } from '../../bluetooth/links';
import { openModule } from '../../bluetooth/openings';
import { defaultKey, proxyPipe } from '../../bluetooth/protocol';
import { Search } from '../../bluetooth/search';
import { NoAnswer } from '../../device/ask';
import type { Frame } from '../../device/family';
import type { Peripheral } from '../../platform/bluetooth/types';

/** seconds in which a switch that its gateway lets speak is found */
const SEARCH = 12;
/** ms */
const PATIENCE = 5000;
/** Shorter names could be a piece of any id. */
const SHORTEST = 6;

/**
 * The phone's own way to a gateway switch while a sensor is linked with it. The gateway must have let the switch
 * speak before (`LanCmd.enableDeviceScanBluetooth`).
 */
export class BluetoothControlSensor {
  private search?: Search;
  private link?: Link;
  private readonly waiting = new Map<unknown, (frame: Frame) => void>();

  /** Fails when the switch is not near, or does not let the phone in. */
  async connect(device: DeviceRecord): Promise<void> {
    this.close();
    const peripheral = await this.find(device.root_id.toLowerCase());
    this.link = new Link(peripheral, device.root_id, {
      onFrame: (frame) => this.waiting.get(frame.gateway)?.(frame),
    });
    await this.link.connect();
    await this.link.open(openModule());
  }

  /** The switch advertises a piece of its id. */
  private find(rootId: string): Promise<Peripheral> {
    return new Promise((resolve, reject) => {
      const search = new Search(
        (peripheral) => {
          const name = getLocalNameByPeripheral(peripheral).toLowerCase();
          if (name.length < SHORTEST || !rootId.includes(name) || linkTo(peripheral.id)) return;
          search.stop();
          resolve(peripheral);
        },
        () => reject(new NoAnswer()),
      );
      this.search = search;
      search.start(SEARCH).catch(reject);
    });
  }

  /** Tells the switch something and waits for what it says to it. */
  ask(command: string): Promise<Frame> {
    const { gateway: code } = JSON.parse(command);
    return new Promise((resolve, reject) => {
      const end = () => {
        clearTimeout(timer);
        this.waiting.delete(code);
      };
      const fail = () => {
        end();
        reject(new NoAnswer());
      };
      const timer = setTimeout(fail, PATIENCE);
      this.waiting.set(code, (frame) => {
        end();
        resolve(frame);
      });
      if (this.link) writeTo(this.link.id, proxyPipe, defaultKey.seal(command)).catch(fail);
      else fail();
    });
  }

  close() {
    this.search?.stop();
    this.link?.close();
    this.link = undefined;
  }
}

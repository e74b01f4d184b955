import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Peripheral } from '../platform/bluetooth/types';
import { getLocalNameByPeripheral } from './adverts';
import { mayUse } from './connections';
import { writeFrame } from './gatt';
import { DeviceLink, Link, linkTo } from './links';
import { MESH_HELLO, openModule } from './openings';
import { bleReplied } from './replies';
import { Search } from './search';

/** seconds */
const SEARCH = 12;
/** ms within which a wall module answers */
const PATIENCE = 5000;

/**
 * Asks a device of a gateway's network how it is, without the gateway: for screens that show one device.
 * The gateway must have let it speak before (`LanCmd.enableDeviceScanBluetooth`). Wall modules are let go
 * when they have answered; doors stay linked and take commands.
 */
export class BluetoothControlVORN {
  private search = new Search((peripheral) => this.onFound(peripheral));
  private device: DeviceRecord | null = null;
  private name = '';
  private door: DeviceLink | null = null;

  /** `name` contains the one that the device advertises. */
  async startFindAndConnect(device: DeviceRecord, _caller?: string, name = device.root_id) {
    if (!mayUse()) return;
    if (this.door && !this.door.isEnded) return greet(this.door);
    this.device = device;
    this.name = name.toLowerCase();
    await this.search.start(SEARCH).catch(() => {});
  }

  private onFound(peripheral: Peripheral) {
    const { device } = this;
    const name = getLocalNameByPeripheral(peripheral).toLowerCase();
    if (!device || !name || !this.name.includes(name) || linkTo(peripheral.id)) return;
    this.search.stop();
    if (FunctionCustom.isTypeDoorMesh(device.root_type)) {
      this.door = new DeviceLink(peripheral, device);
      linkDoor(this.door);
    } else askModule(peripheral, device);
  }

  /** The screen closes. */
  removeEventListener() {
    this.search.stop();
    this.door?.close();
  }
}

const greet = (door: DeviceLink) => writeFrame(door.device, door.id, MESH_HELLO).catch(() => {});

async function linkDoor(door: DeviceLink) {
  try {
    await door.connect();
    await door.openSession();
    await greet(door);
  } catch {
    door.close();
  }
}

async function askModule(peripheral: Peripheral, device: DeviceRecord) {
  const link: Link = new Link(peripheral, device.root_id, {
    onFrame: (frame) => {
      link.close();
      bleReplied(device, peripheral, frame);
    },
  });
  try {
    await link.connect();
    setTimeout(() => link.close(), PATIENCE);
    await link.open(openModule());
  } catch {
    link.close();
  }
}

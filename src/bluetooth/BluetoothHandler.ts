import { flashMessageShowError } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { getDeviceById } from '../device/lookup';
import type { Peripheral } from '../platform/bluetooth/types';
import { isAdvertOf } from './adverts';
import { CommonDataStatic } from './flags';
import { noteSearch } from './linkState';
import { DeviceLink, linkTo } from './links';
import { Search } from './search';
import { Seeker } from './seeker';

/** seconds */
const SEARCH = 4;
/** ms from the start within which the device is connected */
const PATIENCE = 12_000;

/** A screen's own link to a device of the house. What comes over it goes the way of all replies. */
export class BluetoothHandler extends Seeker {
  private search = new Search(
    (peripheral) => this.handleDiscoverPeripheral(peripheral),
    () => this.giveUp(Seeker.STATE_CONNECT_STOP),
  );
  private timer?: ReturnType<typeof setTimeout>;

  constructor(public device: DeviceRecord) {
    super();
  }

  async start() {
    this.letGo();
    if (getDeviceById(this.device.id)?.devicesBle) return this.report(Seeker.STATE_CONNECT_NONE);
    if (!CommonDataStatic.isBleTurnOn)
      return flashMessageShowError(translate('bluetooth.turnOnToScan'));
    this.report(Seeker.STATE_CONNECT_DO);
    this.timer = setTimeout(() => this.giveUp(Seeker.STATE_CONNECT_TIMEOUT), PATIENCE);
    await this.search.start(SEARCH).catch(() => this.giveUp(Seeker.STATE_CONNECT_FAIL));
  }

  protected handleDiscoverPeripheral(peripheral: Peripheral) {
    if (isAdvertOf(peripheral, this.device)) this.connectDevice(peripheral);
  }

  async connectDevice(peripheral: Peripheral) {
    this.search.stop();
    // The manager has found it too.
    if (linkTo(peripheral.id)) return this.report(Seeker.STATE_CONNECT_NONE);
    this.report(Seeker.STATE_CONNECT_START_CONNECT);
    const link: DeviceLink = new DeviceLink(peripheral, this.device, {
      onOpen: () => {
        clearTimeout(this.timer);
        this.report(Seeker.STATE_CONNECT_DONE);
      },
      onEnd: () => {
        if (this.link === link) this.giveUp(Seeker.STATE_DEVICE_DISCONNECT);
      },
    });
    this.link = link;
    try {
      await link.connect();
      this.report(Seeker.STATE_CONNECT_NOTIFY_START);
      await link.openSession();
    } catch {
      if (this.link === link) this.giveUp(Seeker.STATE_CONNECT_FAIL);
    }
  }

  private giveUp(state: number) {
    this.letGo();
    this.report(state);
  }

  protected letGo() {
    clearTimeout(this.timer);
    this.search.stop();
    super.letGo();
  }

  protected report(state: number) {
    super.report(state);
    const isBusy = state >= Seeker.STATE_CONNECT_START && state < Seeker.STATE_CONNECT_DONE;
    noteSearch(this.device.root_id, isBusy);
  }
}

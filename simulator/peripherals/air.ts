import { defaultKeys, type Keys } from '../ciphers';
import { Device, type Model } from '../devices/device';
import { Peripheral, type Sort } from './peripheral';

/** What a phone hears of the air. */
export interface Listener {
  /** its Bluetooth was switched */
  state(isOn: boolean): void;
  /** there is another air: a new scenario has begun */
  end(): void;
}

/** All that the phones' Bluetooth reaches. */
export class Air {
  /** by address */
  readonly peripherals = new Map<string, Peripheral>();
  readonly phones = new Set<Listener>();
  isOn = true;

  add(peripheral: Peripheral): Peripheral {
    this.peripherals.set(peripheral.address, peripheral);
    return peripheral;
  }

  /** Puts a device here that has no road but Bluetooth. Mesh devices without a gateway have no key of their own. */
  place<S>(model: Model<S>, sort: Sort, id: string, channels = 1, keys?: Keys): Peripheral {
    const own = keys ?? (sort.hasMeshData ? defaultKeys : undefined);
    return this.add(
      new Peripheral(new Device(model, { id, channels, keys: own, publish: () => {} }), sort),
    );
  }

  /** Switches the phones' Bluetooth. */
  turn(isOn: boolean) {
    this.isOn = isOn;
    if (!isOn) for (const peripheral of this.peripherals.values()) peripheral.leave();
    for (const phone of this.phones) phone.state(isOn);
  }

  end() {
    for (const peripheral of this.peripherals.values()) peripheral.leave();
    for (const phone of [...this.phones]) phone.end();
  }
}

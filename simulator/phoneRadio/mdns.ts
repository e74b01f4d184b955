import type { Radio } from './index';

/** A device that can be found by its name on the simulated network. */
export interface Announced {
  /** as "sovelan" */
  type: string;
  name: string;
  address: string;
}

// Devices that come up while the phone looks are found too.
const ROUND = 1000;

export const mdnsRadio =
  (announced: () => readonly Announced[]): Radio<'mdns'> =>
  ({ type, protocol }, tell) => {
    const told = new Set<string>();
    const look = () => {
      for (const device of announced()) {
        if (device.type !== type || told.has(device.name)) continue;
        told.add(device.name);
        tell.event({
          name: device.name,
          fullName: `${device.name}._${type}._${protocol}.local.`,
          addresses: [device.address],
        });
      }
    };
    look();
    const timer = setInterval(look, ROUND);
    return { close: () => clearInterval(timer) };
  };

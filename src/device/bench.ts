import type { DeviceRecord } from '../app/records';

/** Gives the devices on the test bench that answer on a topic. */
export type Bench = (topic: string) => DeviceRecord[];

let bench: Bench = () => [];
export function installBench(next: Bench) {
  bench = next;
}

/** Devices that staff test and calibrate. They stand in no house, and are heard all the same. */
export const devicesOnBench: Bench = (topic) => bench(topic);

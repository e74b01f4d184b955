import type { DeviceRecord } from '../app/records';

/** Gives the devices outside the house that answer on a topic. */
export type Bench = (topic: string) => DeviceRecord[];

const benches = new Set<Bench>();
export const installBench = (bench: Bench) => void benches.add(bench);

/**
 * Devices that stand in no room of this house, and are heard all the same: those that staff test and calibrate,
 * and some in another house.
 */
export const devicesOnBench: Bench = (topic) => [...benches].flatMap((bench) => bench(topic));

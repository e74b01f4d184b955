import type { DeviceRecord } from '../app/records';
import type { Action } from '../app/slice';
import type { RootState } from '../app/store';

/** Gives the devices outside the house that answer on a topic. */
export type Bench = (topic: string) => DeviceRecord[];

const benches = new Set<Bench>();
export const installBench = (bench: Bench) => void benches.add(bench);

/**
 * Devices that stand in no room of this house, and are heard all the same: those that staff test and calibrate,
 * and some in another house.
 */
export const devicesOnBench: Bench = (topic) => [...benches].flatMap((bench) => bench(topic));

/** Where the devices of a test list are kept. */
export interface BenchShelf {
  devices: (state: RootState) => DeviceRecord[];
  put: (devices: DeviceRecord[]) => Action;
}

const shelves: Record<string, BenchShelf> = {};
export const installBenchShelves = (added: Record<string, BenchShelf>) =>
  void Object.assign(shelves, added);

/** By name. A feature that the app goes without takes its shelf along. */
export const benchShelf = (name: string): BenchShelf | undefined => shelves[name];

import type { DeviceRecord } from '../app/records';
import type { Action } from '../app/slice';
import { appStore, type RootState } from '../app/store';

/** Gives the devices outside the house that answer on a topic. */
export type Bench = (topic: string) => DeviceRecord[];

const benches = new Set<Bench>();
export const installBench = (bench: Bench) => void benches.add(bench);

/** Devices of another house that are heard all the same. */
export const devicesOnBench: Bench = (topic) => [...benches].flatMap((bench) => bench(topic));

/** Where the devices of a test list are kept: they belong to no house, and are found and changed like all others. */
export interface BenchShelf {
  devices: (state: RootState) => DeviceRecord[];
  put: (devices: DeviceRecord[]) => Action;
}

const shelves: Record<string, BenchShelf> = {};
export const installBenchShelves = (added: Record<string, BenchShelf>) =>
  void Object.assign(shelves, added);

/** By name. A feature that the app goes without takes its shelf along. */
export const benchShelf = (name: string): BenchShelf | undefined => shelves[name];

export const devicesOnShelves = (state = appStore.getState()): DeviceRecord[][] =>
  Object.values(shelves).map(({ devices }) => devices(state));

/** No round of the house waits for it, and shows it at its end. */
export const isOnBench = (device: DeviceRecord) =>
  devicesOnShelves().some((devices) => devices.includes(device));

/** Takes a device out of its list, when it is released. */
export function leaveBench({ id }: DeviceRecord) {
  for (const { devices, put } of Object.values(shelves)) {
    const listed = devices(appStore.getState());
    if (listed.some((one) => one.id === id))
      appStore.dispatch(put(listed.filter((one) => one.id !== id)));
  }
}

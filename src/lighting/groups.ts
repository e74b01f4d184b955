import type { DeviceRecord } from '../app/records';
import { useAppSelector } from '../app/store';
import { getDeviceById } from '../device/lookup';
import { commandRootOf } from './ledNetwork';
import { type Lamps, useLampStates } from './useLampStates';

/** Every LED network has as many. They are never made or deleted, only filled and emptied. */
const GROUPS = 16;

interface Group {
  /** from 0 */
  id: number;
  /** undefined until the root of the network has told */
  hasLamps: boolean | undefined;
}

/** The groups of a network, which is asked for them whenever the screen comes to the front, and how far that is. */
export function useGroups(device: DeviceRecord): { lamps: Lamps; groups: readonly Group[] } {
  const asked = useLampStates(device);
  const rootId = commandRootOf(getDeviceById(device.id))?.id ?? device.id;
  const flags = useAppSelector((state) => state.dLed.groupAvailableMap[rootId]);
  const groups = Array.from({ length: GROUPS }, (_, id) => ({
    id,
    hasLamps: flags && flags[id] === 1,
  }));
  // What it told before stands until it answers.
  return { lamps: asked === 'asked' && flags ? 'answered' : asked, groups };
}

import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { devicesOnShelves } from '../../device/bench';

/** The device under test as it has reported by now; as it was given, when its list no longer holds it. */
export const useOnBench = (deviceTest: DeviceRecord): DeviceRecord =>
  useAppSelector((state) =>
    devicesOnShelves(state)
      .flat()
      .find(({ id }) => id === deviceTest.id),
  ) ?? deviceTest;

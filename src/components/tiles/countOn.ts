import type { DeviceRecord, Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { checkOnline } from '../../device/DeviceStatus';
import { tileOf } from '../../device/family';
import { filterListDeviceRoot } from '../../device/helpers/pickers';

/** A door that stands open is not on. */
const isOn = (device: DeviceRecord) => {
  const tile = tileOf(device);
  return !tile.canMove && checkOnline(device) && !!tile.isOn?.(device);
};

/** By the list, which is another one once a device has reported: every change of the store asks again. */
const counted = new WeakMap<readonly DeviceRecord[], number>();

function countOn(devices: readonly DeviceRecord[]): number {
  let count = counted.get(devices);
  if (count === undefined) {
    count = filterListDeviceRoot(devices.filter(isOn)).length;
    counted.set(devices, count);
  }
  return count;
}

/** How many devices of a room are on, as far as they have said so. */
export const useCountOn = (roomId: Id): number =>
  useAppSelector(({ room }) => countOn(room.room?.find(({ id }) => id === roomId)?.devices ?? []));

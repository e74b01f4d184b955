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

/** How many devices of a room are on, as far as they have said so. */
export const useCountOn = (roomId: Id): number =>
  useAppSelector(({ room }) => {
    const devices = room.room?.find(({ id }) => id === roomId)?.devices ?? [];
    return filterListDeviceRoot(devices.filter(isOn)).length;
  });

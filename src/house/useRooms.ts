import type { RoomRecord } from '../app/records';
import { useAppSelector } from '../app/store';
import { filterListDeviceRoot } from '../device/helpers/pickers';

const fields = ['id', 'name', 'index', 'icon', 'color', 'is_hidden', 'default_room'] as const;

function isSameRoom(a: RoomRecord, b: RoomRecord | undefined): boolean {
  if (!b || a === b) return !!b;
  return (
    fields.every((field) => a[field] === b[field]) &&
    a.devices.length === b.devices.length &&
    a.devices.every(({ id, name }, index) => {
      const other = b.devices[index];
      return id === other?.id && name === other.name;
    }) &&
    filterListDeviceRoot(a.devices).length === filterListDeviceRoot(b.devices).length
  );
}

export const areSameRooms = (a: readonly RoomRecord[] | null, b: readonly RoomRecord[] | null) =>
  a === b || (a?.length === b?.length && !!a?.every((room, index) => isSameRoom(room, b?.[index])));

/**
 * The rooms of the current house, for screens that list them. They stay the same while devices only report
 * their state: look a device up by its id to know that.
 */
export const useRooms = () => useAppSelector((state) => state.room.room, areSameRooms);

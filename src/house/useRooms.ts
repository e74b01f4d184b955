import type { DeviceRecord, RoomRecord } from '../app/records';
import { useAppSelector } from '../app/store';
import { contentOf } from '../device/records/lookup';
import { filterListDeviceRoot } from '../device/rights/pickers';

const fields = ['id', 'name', 'index', 'icon', 'color', 'is_hidden', 'default_room'] as const;

/** Caches the results of comparisons, because the selector runs on every store change. */
const compared = new WeakMap<object, WeakMap<object, boolean>>();

function haveSameDevices(a: readonly DeviceRecord[], b: readonly DeviceRecord[]): boolean {
  const [shown, other] = [contentOf(a), contentOf(b)];
  if (shown === other) return true;
  const known = compared.get(shown) ?? new WeakMap<object, boolean>();
  compared.set(shown, known);
  let isSame = known.get(other);
  if (isSame === undefined) {
    isSame =
      a.length === b.length &&
      a.every(({ id, name }, at) => id === b[at]?.id && name === b[at].name) &&
      filterListDeviceRoot(a).length === filterListDeviceRoot(b).length;
    known.set(other, isSame);
  }
  return isSame;
}

const isSameRoom = (a: RoomRecord, b: RoomRecord | undefined): boolean =>
  a === b ||
  (!!b && fields.every((field) => a[field] === b[field]) && haveSameDevices(a.devices, b.devices));

export const areSameRooms = (a: readonly RoomRecord[] | null, b: readonly RoomRecord[] | null) =>
  a === b || (a?.length === b?.length && !!a?.every((room, index) => isSameRoom(room, b?.[index])));

/**
 * Rooms of the current house, for screens that list them. Doesn't re-render when devices only report their state; to
 * show the state, look up the device by its id.
 */
export const useRooms = () => useAppSelector((state) => state.room.room, areSameRooms);

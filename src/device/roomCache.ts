import { KEY_DATA_ROOM } from '../app/constants/storageKeys';
import type { HouseRecord, Id, RoomRecord } from '../app/records';
import { getLocalStorage, removeText, writeSoon } from '../app/storage';

// Each room is stored by itself: an answer changes one of them, and Android reads no entry that is as large
// as a whole house can be. The entry without an id lists the others.
const keyOf = (id: Id) => `${KEY_DATA_ROOM}.${id}`;

/** links and searches, which end with the app */
const passing = {
  listeners: undefined,
  devicesBle: undefined,
  isBleConnecting: undefined,
  isScanBle: undefined,
};
const lasting = (room: RoomRecord): RoomRecord => ({
  ...room,
  devices: (room.devices ?? []).map((device) => ({ ...device, ...passing })),
});
export const lastingHouse = (house: HouseRecord | null) =>
  house && { ...house, rooms: (house.rooms ?? []).map(lasting) };

/** the rooms as they were given last, by their ids */
let kept = new Map<Id, RoomRecord>();

/** Stores what has changed since the last call, a little later. */
export function keepRooms(rooms: readonly RoomRecord[]) {
  const before = kept;
  kept = new Map(rooms.map((room) => [room.id, room]));
  for (const [id, room] of kept)
    if (before.get(id) !== room) writeSoon(keyOf(id), () => lasting(kept.get(id) ?? room));
  const ids = [...kept.keys()];
  if (ids.join() === [...before.keys()].join()) return;
  writeSoon(KEY_DATA_ROOM, () => ids);
  for (const id of before.keys()) if (!kept.has(id)) removeText(keyOf(id));
}

/** The rooms of the last run; one that is damaged is left out. */
export async function keptRooms(): Promise<RoomRecord[]> {
  const ids = await getLocalStorage<Id[]>(KEY_DATA_ROOM);
  if (!Array.isArray(ids)) return [];
  const rooms = await Promise.all(ids.map((id) => getLocalStorage<RoomRecord>(keyOf(id))));
  return rooms.filter((room) => room !== null);
}

export async function forgetRooms() {
  const keys = [KEY_DATA_ROOM, ...[...kept.keys()].map(keyOf)];
  kept = new Map();
  await Promise.all(keys.map(removeText));
}

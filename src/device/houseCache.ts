import { KEY_DATA_ALL_HOUSE, KEY_DATA_HOUSE, KEY_DATA_ROOM } from '../app/constants/storageKeys';
import { equalVal } from '../app/helpers/values';
import type { HouseRecord, Id, RoomRecord } from '../app/records';
import { currentHouse } from '../app/session';
import { getLocalStorage, removeText, writeSoon } from '../app/storage';
import { appStore } from '../app/store';
import { familyOf } from './family';
import { withoutMoments } from './knowing';

// What is stored of houses, rooms and devices. The rooms on screen lie by themselves, each in its own entry: an
// answer of a device changes one of them.

/** links and searches, which end with the app */
const passing = {
  devicesBle: undefined,
  isBleConnecting: undefined,
  isScanBle: undefined,
};
const lasting = (room: RoomRecord): RoomRecord => ({
  ...room,
  devices: (room.devices ?? []).map((device) =>
    withoutMoments({ ...device, ...passing }, familyOf(device.root_type)?.knows),
  ),
});

/** A house as it is stored: with its rooms, unless it is the one on screen. */
function lastingHouse(house: HouseRecord): HouseRecord {
  const isShown = equalVal(house.id, currentHouse()?.id);
  return { ...house, rooms: isShown ? [] : (house.rooms ?? []).map(lasting) };
}

/** Stores the houses a little later. */
export function keepHouses() {
  writeSoon(KEY_DATA_HOUSE, () => {
    const house = currentHouse();
    return house && lastingHouse(house);
  });
  writeSoon(KEY_DATA_ALL_HOUSE, () => appStore.getState().house.allHouse?.map(lastingHouse));
}

/** The entry without an id lists the others. */
const keyOf = (id: Id) => `${KEY_DATA_ROOM}.${id}`;
/** the rooms on screen as they were given last, by their ids */
let kept = new Map<Id, RoomRecord>();

/** Stores what has changed of the rooms on screen since the last call, a little later. */
export function keepRooms(rooms: readonly RoomRecord[], isStored = false) {
  const before = kept;
  kept = new Map(rooms.map((room) => [room.id, room]));
  if (isStored) return;
  for (const [id, room] of kept)
    if (before.get(id) !== room) writeSoon(keyOf(id), () => lasting(kept.get(id) ?? room));
  const ids = [...kept.keys()];
  if (ids.join() === [...before.keys()].join()) return;
  writeSoon(KEY_DATA_ROOM, () => ids);
  for (const id of before.keys()) if (!kept.has(id)) removeText(keyOf(id));
}

async function readRooms(): Promise<RoomRecord[]> {
  const ids = await getLocalStorage<Id[]>(KEY_DATA_ROOM);
  if (!Array.isArray(ids)) return [];
  const rooms = await Promise.all(ids.map((id) => getLocalStorage<RoomRecord>(keyOf(id))));
  return rooms.filter((room) => room !== null);
}

let reading: Promise<RoomRecord[]> | undefined;
/** The rooms of the last run; one that is damaged is left out. Who asks meanwhile waits for the same ones. */
export function keptRooms(): Promise<RoomRecord[]> {
  reading ??= readRooms().finally(() => {
    reading = undefined;
  });
  return reading;
}

export async function forgetRooms() {
  const keys = [KEY_DATA_ROOM, ...[...kept.keys()].map(keyOf)];
  kept = new Map();
  await Promise.all(keys.map(removeText));
}

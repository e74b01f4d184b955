import { isIpadOrTablet } from '../app/helpers/phone';
import type { DeviceRecord, RoomRecord } from '../app/records';
import type { RootState } from '../app/store';
import { filterListDeviceRoot } from '../device/helpers';
import { getListRoomWithoutHideRoom } from '../house/rooms';

/** A line of the home screen: the head of a room, or tiles side by side. */
export type HomeRow =
  { key: string; room: RoomRecord; count: number } | { key: string; devices: DeviceRecord[] };

export const columns = () => (isIpadOrTablet() ? 4 : 2);

const rowsOfRoom = new WeakMap<readonly DeviceRecord[], HomeRow[]>();

/** Worked out anew only for the room in which something has changed. */
function rowsOf(room: RoomRecord): HomeRow[] {
  let rows = rowsOfRoom.get(room.devices);
  if (!rows) {
    const shown = filterListDeviceRoot(room.devices);
    rows = shown.length
      ? [{ key: `${room.id} ${room.name} ${shown.length}`, room, count: shown.length }]
      : [];
    for (let at = 0; at < shown.length; at += columns()) {
      const devices = shown.slice(at, at + columns());
      rows.push({ key: devices.map(({ id }) => id).join(), devices });
    }
    rowsOfRoom.set(room.devices, rows);
  }
  return rows;
}

/** The rooms of the house with their tiles. Rooms in which nothing is to be seen are left out. */
export const homeRows = ({ room }: RootState): HomeRow[] =>
  getListRoomWithoutHideRoom(room.room ?? []).flatMap(rowsOf);

/** What a device reports changes its tile, not the rows. */
export const areSameRows = <Row extends { key: string }>(a: readonly Row[], b: readonly Row[]) =>
  a.length === b.length && a.every(({ key }, at) => key === b[at]?.key);

import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import type { Update } from '../../app/server/updates';
import { getAllDeviceByRoom } from '../records/lookup';
import { inRooms } from './inRooms';
import { subscribeDevices } from './subscriptions';

/** For `inRooms`: adds records that the server has returned. Those without a room get into the default room. */
const withNewDevices =
  (records: readonly DeviceRecord[]): Update<RoomRecord[]> =>
  (rooms) => {
    const known = new Set(getAllDeviceByRoom(rooms).map(({ id }) => String(id)));
    // Reports change the house's records in place. If the setup used the same ones, its naming page would start again and
    // lose what the user has typed.
    const added = records
      .filter(({ id }) => !known.has(String(id)))
      .map((record) => ({ ...record }));
    if (added.length === 0) return rooms;
    const roomOf = ({ room_id }: DeviceRecord) =>
      rooms.find(({ id }) => id === room_id) ??
      rooms.find(({ default_room }) => equalVal(default_room, 1)) ??
      rooms[0];
    return rooms.map((room) => ({
      ...room,
      devices: [...room.devices, ...added.filter((record) => roomOf(record) === room)],
    }));
  };

/** Shows new devices in the house at once, even if the house can't be reloaded. */
export function showNewDevices(records: readonly DeviceRecord[]) {
  inRooms(withNewDevices(records)).show();
  subscribeDevices(records);
}

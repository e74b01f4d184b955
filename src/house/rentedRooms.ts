import { DEFAULT_ROOM, IS_MOTEL } from '../app/constants/houses';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id } from '../app/records';
import { isOf } from '../device/kinds';

/** Breakers and meters. A rented room has one of them, by which its tenant pays. */
export const isRoomMeter = isOf('breaker', 'meter');

/** The room with this id, if somebody can rent it. */
function rentedRoom(house: HouseRecord | null | undefined, roomId: Id) {
  if (!house || !equalVal(house.is_hostel, IS_MOTEL)) return;
  const room = house.rooms?.find(({ id }) => String(id) === String(roomId));
  return room && !equalVal(room.default_room, DEFAULT_ROOM) ? room : undefined;
}

/** True when a rented room of the house has a breaker or a meter. */
export const hasMeterInRoom = (house: HouseRecord | null | undefined, roomId: Id): boolean =>
  !!rentedRoom(house, roomId)?.devices?.some(({ root_type }) => isRoomMeter(root_type));

/** True when a rented room would have several breakers or meters, if these devices came into it. */
export function hasTooManyMeters(
  house: HouseRecord | null | undefined,
  roomId: Id,
  added: readonly DeviceRecord[],
): boolean {
  const meters = added.filter(({ root_type }) => isRoomMeter(root_type));
  const count = new Set(meters.map(({ root_id }) => root_id)).size;
  if (!rentedRoom(house, roomId) || count === 0) return false;
  return count > 1 || hasMeterInRoom(house, roomId);
}

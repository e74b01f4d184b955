import { DEFAULT_ROOM, IS_MOTEL } from '../app/constants/houses';
import {
  ROOT_TYPE_ATM_FPH_SWITCH,
  ROOT_TYPE_ATM_SWITCH,
  ROOT_TYPE_ATM_SWITCH_V2,
  ROOT_TYPE_ATM_WIFI_V3,
  ROOT_TYPE_ELECTRIC_K_METER,
  ROOT_TYPE_ELECTRIC_METER,
} from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, HouseRecord, Id } from '../app/records';

/** Breakers and meters. A rented room has one of them, by which its tenant pays. */
export const ALLOWED_ROOT_TYPES: readonly string[] = [
  ROOT_TYPE_ATM_SWITCH,
  ROOT_TYPE_ATM_SWITCH_V2,
  ROOT_TYPE_ATM_FPH_SWITCH,
  ROOT_TYPE_ATM_WIFI_V3,
  ROOT_TYPE_ELECTRIC_METER,
  ROOT_TYPE_ELECTRIC_K_METER,
];

/** The room with this id, if somebody can rent it. */
function rentedRoom(house: HouseRecord | null | undefined, roomId: Id) {
  if (!house || !equalVal(house.is_hostel, IS_MOTEL)) return;
  const room = house.rooms?.find(({ id }) => String(id) === String(roomId));
  return room && !equalVal(room.default_room, DEFAULT_ROOM) ? room : undefined;
}

/** True when a rented room of the house has a device of these kinds. */
export const hasDeviceInRoom = (
  house: HouseRecord | null | undefined,
  roomId: Id,
  kinds: string | readonly string[],
): boolean =>
  !!rentedRoom(house, roomId)?.devices?.some(({ root_type }) => [kinds].flat().includes(root_type));

/** True when a rented room would have several breakers or meters, if these devices came into it. */
export function hasTooManyMeters(
  house: HouseRecord | null | undefined,
  roomId: Id,
  added: readonly DeviceRecord[],
): boolean {
  const meters = added.filter(({ root_type }) => ALLOWED_ROOT_TYPES.includes(root_type));
  const count = new Set(meters.map(({ root_id }) => root_id)).size;
  if (!rentedRoom(house, roomId) || count === 0) return false;
  return count > 1 || hasDeviceInRoom(house, roomId, ALLOWED_ROOT_TYPES);
}

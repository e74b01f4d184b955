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
import type { HouseRecord, Id } from '../app/records';

/** Breakers and meters. A rented room has one of them, by which its tenant pays. */
export const ALLOWED_ROOT_TYPES: readonly string[] = [
  ROOT_TYPE_ATM_SWITCH,
  ROOT_TYPE_ATM_SWITCH_V2,
  ROOT_TYPE_ATM_FPH_SWITCH,
  ROOT_TYPE_ATM_WIFI_V3,
  ROOT_TYPE_ELECTRIC_METER,
  ROOT_TYPE_ELECTRIC_K_METER,
];

/** True when a rented room of the house has a device of these kinds. */
export function hasDeviceInRoom(
  house: HouseRecord | null | undefined,
  roomId: Id,
  kinds: string | readonly string[],
): boolean {
  if (!house || !equalVal(house.is_hostel, IS_MOTEL)) return false;
  const room = house.rooms?.find(({ id }) => String(id) === String(roomId));
  if (!room || equalVal(room.default_room, DEFAULT_ROOM)) return false;
  return (room.devices ?? []).some(({ root_type }) => [kinds].flat().includes(root_type));
}

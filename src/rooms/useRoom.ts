import { equalVal } from '../app/helpers/values';
import type { Id, RoomRecord } from '../app/records';
import { useAppSelector } from '../app/store';
import { useTheme } from '../app/theme/theme';
import { roomColorOf } from '../house/parts/roomLook';
import { getListRoomWithoutHideRoom, getRoomProps } from '../house/rooms';

/** The room that a screen was opened with, as it is now; null when it is gone. */
export const useRoom = (id: Id): RoomRecord | null => useAppSelector(() => getRoomProps({ id }));

/** The colour that the room's card has in the list of rooms. */
export function useRoomColor({ id, color }: RoomRecord): string {
  const place = useAppSelector(({ room }) =>
    getListRoomWithoutHideRoom(room.room ?? []).findIndex((entry) => equalVal(entry.id, id)),
  );
  return roomColorOf(color, Math.max(0, place), useTheme());
}

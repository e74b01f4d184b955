import { confirm } from '../app/alert';
import type { RoomRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { deleteRoom } from '../house/rooms';

/**
 * Deletes a room if the user confirms it. `warning`: appended to the question. With `navigation`, the room's screen
 * closes afterwards.
 */
export async function confirmDeletion(
  { id, name }: RoomRecord,
  { warning = '', navigation }: { warning?: string; navigation?: object } = {},
) {
  const isConfirmed = await confirm({
    title: translate('deleteRoom'),
    message: translate('notify_delete_room', { roomName: name }) + warning,
    ok: translate('delete'),
    cancel: translate('cancel'),
    destructive: true,
  });
  if (isConfirmed) await deleteRoom(id, navigation);
}

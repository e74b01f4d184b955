import type { RoomRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { ModalDelete } from '../../components/dialogs/ModalDelete';
import { useBusy } from '../../components/useBusy';
import { deleteRoom } from '../../house/rooms';

interface DeleteRoomDialogProps {
  room: RoomRecord;
  isVisible: boolean;
  /** Appended to the question */
  warning?: string;
  /** Set if the dialog opens on the room's own screen, which closes when the room has been deleted */
  navigation?: object;
  onHind: () => void;
}

/** Deletes a room after a confirmation. Stays open until the server has replied. */
export function DeleteRoomDialog(props: DeleteRoomDialogProps) {
  const { room, isVisible, warning = '', navigation, onHind } = props;
  const { isBusy, run } = useBusy();
  return (
    <ModalDelete
      isVisible={isVisible}
      title={translate('deleteRoom')}
      message={translate('notify_delete_room', { roomName: room.name }) + warning}
      isLoading={isBusy}
      onHind={onHind}
      onDelete={() => run(() => deleteRoom(room.id, navigation).then(onHind))}
    />
  );
}

import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { DEFAULT_ROOM } from '../../app/constants/houses';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { isIpad } from '../../app/helpers/phone';
import { equalVal } from '../../app/helpers/values';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { Id, RoomRecord } from '../../app/records';
import { useAppDispatch } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { DragGrid } from '../../components/DragGrid';
import { Message } from '../../components/Message';
import { ModalDelete } from '../../components/ModalDelete';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { fetchListRoom } from '../../device/loading';
import { ItemRoom } from '../../house/parts/ItemRoom';
import { deleteRoom, getListRoomWithoutHideRoom, sortRoom } from '../../house/rooms';
import { useRooms } from '../../house/useRooms';
import { RemoveButton } from '../parts/RemoveButton';

/** Puts the rooms of the house in order, and deletes rooms. */
export function SortRoom() {
  const palette = useTheme();
  const dispatch = useAppDispatch();
  const goBack = useGoBack();
  const rooms = useRooms() ?? [];
  /** the order that the person has made, of a certain number of rooms */
  const [made, setMade] = useState<{ ids: Id[]; of: number }>();
  const [candidate, setCandidate] = useState<RoomRecord>();
  const [isSaving, setSaving] = useState(false);

  const visible = getListRoomWithoutHideRoom(rooms);
  // A room that was added or deleted meanwhile has no place in it.
  const ids = made?.of === rooms.length ? made.ids : undefined;
  const shown = ids ? [...visible].sort((a, b) => ids.indexOf(a.id) - ids.indexOf(b.id)) : visible;

  const onIndexRoomChange = (list: readonly RoomRecord[]) =>
    setMade({ ids: list.map(({ id }) => id), of: rooms.length });
  const saveSort = async () => {
    if (shown.length === 0) return goBack();
    setSaving(true);
    try {
      const { message } = await sortRoom(
        shown.map(({ id, index }, place) => ({
          room_id: id,
          index: String(ids ? place + 1 : (index ?? place + 1)),
        })),
      );
      dispatch(fetchListRoom('room order'));
      flashMessageShowSuccess(message);
      goBack();
    } catch (error) {
      flashMessageShowError(error);
      setSaving(false);
    }
  };

  return (
    <ScreenFrame
      title={translate('editRoomNew')}
      action={{ text: translate('save'), onPress: saveSort, loading: isSaving }}
    >
      {shown.length === 0 ? (
        <Message picture={ImageRegistry.noData} text={translate('noRoom')} />
      ) : (
        <DragGrid
          data={shown}
          keyOf={({ id }) => id}
          labelOf={({ name }) => name}
          onSort={onIndexRoomChange}
          numColumns={isIpad ? 4 : 2}
          itemHeight={(width) => width / 1.25}
          gap={space.l}
          header={
            <TextView
              text={translate('sortText')}
              style={[styles.hint, { color: palette.textSubTitle }]}
            />
          }
          renderItem={(room) => (
            // A card without a colour of its own keeps that of its old place while it is moved.
            <ItemRoom room={room} index={visible.indexOf(room)} disableTouch />
          )}
          renderButtons={(room) =>
            equalVal(room.default_room, DEFAULT_ROOM) ? null : (
              <RemoveButton
                label={`${translate('delete')} ${room.name}`}
                color={palette.textSubTitle}
                onPress={() => setCandidate(room)}
              />
            )
          }
          contentContainerStyle={styles.list}
        />
      )}
      <ModalDelete
        isVisible={!!candidate}
        title={translate('deleteRoom').toUpperCase()}
        message={translate('messageDeleteRoom')}
        onHind={() => setCandidate(undefined)}
        onDelete={() => {
          setCandidate(undefined);
          if (candidate) deleteRoom(candidate.id);
        }}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: space.l, paddingBottom: space.xl },
  hint: { marginBottom: space.l, fontSize: fontSize.small, textAlign: 'center' },
});

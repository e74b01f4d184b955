import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { flashMessageShowSuccess } from '../../app/messages/flash';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { ModalAction } from '../../components/dialogs/ModalAction';
import { TextField } from '../../components/fields/TextField';
import { useBusy } from '../../components/useBusy';
import { createRoom } from '../rooms';
import { RoomLookPicker } from './RoomLookPicker';
import { roomColors, useRoomIcons } from './roomLook';

/** Characters */
export const MAX_ROOM_NAME = 100;

const randomOf = <T,>(list: readonly T[]) => list[Math.floor(Math.random() * list.length)] as T;

interface ModalAddRoomProps {
  isVisible: boolean;
  onHind: () => void;
}

/** Adds a room. A new `key` clears the fields. */
export function ModalAddRoom({ isVisible, onHind }: ModalAddRoomProps) {
  const palette = useTheme();
  const icons = useRoomIcons();
  const [name, setName] = useState('');
  const [look, setLook] = useState(() => ({
    icon: randomOf(icons).id,
    color: randomOf(roomColors(palette)),
  }));
  const [error, setError] = useState('');
  const { isBusy, run } = useBusy();

  const isTooLong = (text: string) => text.trim().length > MAX_ROOM_NAME;
  const change = (text: string) => {
    setName(text);
    setError(isTooLong(text) ? translate('roomNameMaxText') : '');
  };
  const save = () => {
    if (isTooLong(name)) return;
    if (!name.trim()) return setError(translate('dataNull'));
    run(async () => {
      const { message } = await createRoom(name, look.icon, look.color);
      onHind();
      // Confirm with a banner, because the new room's card may be off screen.
      flashMessageShowSuccess(message);
    });
  };

  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('addRoom')}
      yesText={translate('save')}
      isLoading={isBusy}
      onYes={save}
      onHind={onHind}
    >
      <ScrollView
        style={styles.body}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
      >
        <TextField
          label={translate('roomName')}
          placeholder={translate('hindRoomName')}
          value={name}
          onChangeText={change}
          onSubmitEditing={save}
          error={error}
        />
        <RoomLookPicker
          icon={look.icon}
          onIcon={(icon) => setLook({ ...look, icon })}
          color={look.color}
          onColor={(color) => setLook({ ...look, color })}
        />
      </ScrollView>
    </ModalAction>
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: space.l, paddingTop: space.l },
});

import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { AppButton } from '../../components/buttons/AppButton';
import { TextInputView } from '../../components/fields/TextInputView';
import { BarButton } from '../../components/pages/BarButton';
import { Sheet, type SheetHandle } from '../../components/sheets/Sheet';
import { SheetTitle } from '../../components/sheets/SheetParts';

interface ModalNote1Props {
  ref: Ref<SheetHandle>;
  oldNote: string;
  onDone: (text: string) => void;
}

/** Sheet for a note to the shop. Closing it keeps unsaved text. */
export function ModalNote1({ ref, oldNote, onDone }: ModalNote1Props) {
  const styles = useStyles();
  const sheet = useRef<SheetHandle>(null);
  const field = useRef<TextInput>(null);
  const [text, setText] = useState(oldNote);
  useImperativeHandle(ref, () => sheet.current as SheetHandle, []);
  return (
    <Sheet
      ref={sheet}
      label={translate('cart.note')}
      header={<SheetTitle text={translate('cart.note')} />}
      onOpen={() => field.current?.focus()}
    >
      <View style={styles.row}>
        <View style={styles.field}>
          <TextInputView
            onRef={field}
            placeholder={translate('cart.noteHint')}
            value={text}
            onChangeText={setText}
            multiline
          />
        </View>
        {text ? (
          <BarButton
            icon="close"
            label={translate('cart.emptyNote')}
            onPress={() => {
              setText('');
              onDone('');
            }}
          />
        ) : null}
      </View>
      <AppButton
        text={translate('save')}
        style={styles.done}
        onPress={() => {
          onDone(text);
          sheet.current?.close();
        }}
      />
    </Sheet>
  );
}

const useStyles = makeStyles(() => ({
  row: { flexDirection: 'row', paddingLeft: space.l, paddingRight: space.s },
  field: { flex: 1, marginRight: space.s },
  done: { marginHorizontal: space.l, marginBottom: space.l },
}));

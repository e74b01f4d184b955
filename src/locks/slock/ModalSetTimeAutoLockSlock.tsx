import { useState } from 'react';
import { View } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { ModalAction } from '../../components/ModalAction';
import { ItemNumPicker } from '../../components/pickers/ItemNumPicker';
import { TextView } from '../../components/TextView';
import { askLock } from './command';
import { SmartLockCmd } from './SmartLockCmd';

interface Props {
  lock: DeviceRecord;
  isVisible: boolean;
  onClose: () => void;
}

/** seconds */
const STEP = 5;
const LEAST = 5;
const MOST = 60;
const USUAL = 10;

/** Chooses after how many seconds an open lock locks by itself. */
export function ModalSetTimeAutoLockSlock({ lock, isVisible, onClose }: Props) {
  const styles = useStyles();
  const known = lock.timeAutoLock || USUAL;
  const [value, setValue] = useState(known);
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    setValue(known);
  }
  const save = async () => {
    if (value === lock.timeAutoLock) return onClose();
    setSaving(true);
    await askLock(lock, SmartLockCmd.sendCmdSetTimeAutoLock(value)).then(
      onClose,
      flashMessageShowError,
    );
    setSaving(false);
  };
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('slock.autoLock')}
      yesText={translate('save')}
      noText={translate('exit')}
      isLoading={isSaving}
      onYes={save}
      onHind={onClose}
    >
      <View style={styles.body}>
        <ItemNumPicker
          title={translate('second')}
          value={value}
          min={LEAST}
          max={MOST + 1}
          stepData={STEP}
          textStyle={styles.number}
          onIncrement={() => setValue(value + STEP > MOST ? LEAST : value + STEP)}
          onDecrement={() => setValue(value - STEP < LEAST ? MOST : value - STEP)}
          onSelectValue={(text) => setValue(Number(text))}
        />
        <TextView text={translate('slock.autoLockAfter', { value })} style={styles.text} />
      </View>
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { alignItems: 'center', gap: space.m, padding: space.l },
  number: { fontSize: fontSize.headline },
  text: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
}));

import { useRef, useState } from 'react';
import { View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { TextButton } from '../../components/buttons/TextButton';
import { AppModal } from '../../components/dialogs/AppModal';
import { LoadingView } from '../../components/fetched/LoadingView';
import { TextView } from '../../components/TextView';
import { askDevice } from '../../device/ask';

/** ms in which somebody presses a button on the stairs */
const PATIENCE = 120_000;

/** Whether the device did what it was asked. */
export const didIt = (device: DeviceRecord, command: string, timeout?: number) =>
  askDevice({
    device,
    command,
    isAnswer: ({ result }) => result !== undefined,
    timeout,
  }).then(
    ({ result }) => result === 1,
    () => false,
  );

/** A command that is done only when somebody presses a button on what is to be added. */
export function useButtonWait(device: DeviceRecord) {
  const [isWaiting, setWaiting] = useState(false);
  const latest = useRef<object>(undefined);
  const giveUp = () => {
    latest.current = undefined;
    setWaiting(false);
  };
  /** Whether it was done; undefined when the person has given up meanwhile. */
  const waitFor = async (command: string) => {
    const own = {};
    latest.current = own;
    setWaiting(true);
    const isDone = await didIt(device, command, PATIENCE);
    if (latest.current !== own) return;
    giveUp();
    return isDone;
  };
  return { isWaiting, waitFor, giveUp };
}

interface ButtonWaitProps {
  isVisible: boolean;
  /** what to press */
  text: string;
  onCancel: () => void;
}

export function ButtonWait({ isVisible, text, onCancel }: ButtonWaitProps) {
  const styles = useStyles();
  return (
    <AppModal isVisible={isVisible}>
      <View style={styles.box}>
        <LoadingView />
        <TextView text={text} style={styles.hint} />
        <TextButton text={translate('cancel')} onPress={onCancel} />
      </View>
    </AppModal>
  );
}

const useStyles = makeStyles((palette) => ({
  box: { alignItems: 'center', padding: space.xl, gap: space.m },
  hint: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
}));

import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { AppButton } from '../../components/buttons/AppButton';
import { ModalAction } from '../../components/dialogs/ModalAction';
import { LoadingView } from '../../components/fetched/LoadingView';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';

import { sendKey } from '../sendKey';
import { hubOf } from '../tellHub';
import { useLearning } from '../useLearning';

interface ModalLearnProps {
  /** the hub that listens, or a remote that sends through it */
  device: DeviceRecord;
  isVisible: boolean;
  /** what is learned, in words */
  title: string;
  /** what it has learned before; the hub waits for the person then */
  code?: string;
  /** takes the first key that the hub hears, without a trial */
  isQuick?: boolean;
  onClose: () => void;
  onLearn: (code: string) => void;
}

/** The hub learns one key of an old remote, which can be tried before it is taken. */
export function ModalLearn(props: ModalLearnProps) {
  const { device, isVisible, title, isQuick, onClose, onLearn } = props;
  const styles = useStyles();
  const palette = useTheme();
  const [code, setCode] = useState('');
  const { isWaiting, start, stop } = useLearning(device, isQuick ? onLearn : setCode);

  const open = useEffectEvent(() => {
    setCode(props.code ?? '');
    // A key that takes the first code it hears is held to be taught anew.
    if (isQuick || !props.code) start();
  });
  const close = useEffectEvent(stop);
  useEffect(() => {
    if (!isVisible) return;
    open();
    return () => close();
  }, [isVisible]);

  const icon = isWaiting ? 'remote' : code ? 'check-circle-outline' : 'access-point-off';
  const hint = isWaiting ? 'messageStartStudying' : code ? 'learn.done' : 'learn.notStarted';
  const { name } = hubOf(device) ?? device;
  return (
    <ModalAction
      isVisible={isVisible}
      title={title}
      onHind={onClose}
      isHindNoBtn={isQuick}
      yesText={translate(isQuick ? 'cancel' : 'done')}
      onYes={() => {
        if (isQuick) return onClose();
        if (!code) return flashMessageShowWarning(translate('commandEmpty'));
        onLearn(code);
      }}
    >
      <View style={styles.body}>
        <IconView icon={icon} iconSize={48} iconColor={palette.main} iconStyle={styles.icon} />
        <TextView aria-live="polite" text={translate(hint, { name })} style={styles.hint} />
        {isWaiting ? (
          <LoadingView />
        ) : (
          <View style={styles.row}>
            <AppButton text={translate('startLearn')} onPress={start} style={styles.button} />
            {code ? (
              <AppButton
                text={translate('runCmd')}
                onPress={() => sendKey(device, code)}
                style={styles.button}
              />
            ) : null}
          </View>
        )}
      </View>
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { alignItems: 'center', gap: space.m, padding: space.l },
  icon: { margin: 0 },
  hint: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
  row: { flexDirection: 'row', alignSelf: 'stretch', gap: space.m },
  button: { flex: 1, backgroundColor: palette.bgButtonSecond },
}));

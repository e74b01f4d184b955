import { useState } from 'react';
import { ScrollView } from 'react-native';
import { flashMessageShowSuccess, messageOf } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { Card } from '../../components/Card';
import { CustomSwitch } from '../../components/CustomSwitch';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { MenuItem } from '../../components/MenuItem';
import { Week } from '../../components/pickers/Week';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { extraOf } from '../../device/extraOf';
import { maySet } from '../../device/maySet';
import { TimeButtonTTlock } from '../parts/TimeButtons';
import { askLock } from './command';
import { type PassageMode, readPassageMode, tellPassageMode } from './passageMode';
import { SmartLockCmd } from './SmartLockCmd';
import type { LockTimes } from './words';

/** Chooses the hours in which a lock stays open for everybody. */
export const PassageModeSlockScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(lock) => <Settings lock={lock} />}</IfDevice>
);

function Settings({ lock }: { lock: DeviceRecord }) {
  const styles = useStyles();
  const [mode, setMode] = useState(() =>
    readPassageMode(extraOf(lock).passageMode as LockTimes | undefined),
  );
  const [error, setError] = useState('');
  const [isBusy, setBusy] = useState(false);
  const change = (fields: Partial<PassageMode>) => setMode((now) => ({ ...now, ...fields }));

  const save = async () => {
    const told = tellPassageMode(mode);
    if (typeof told === 'string') return setError(translate(told));
    if (!maySet(lock)) return;
    setError('');
    setBusy(true);
    try {
      const { startTime, endTime, dow } = told;
      await askLock(lock, SmartLockCmd.sendCmdSetInfoPassageMode(startTime, endTime, dow));
      flashMessageShowSuccess(translate('settingSuccess'));
      RootNavigator.goBack();
    } catch (failure) {
      setError(messageOf(failure));
    }
    setBusy(false);
  };

  const { isOn, isAllDay } = mode;
  return (
    <ScreenFrame
      title={translate('RIVOLock.passageMode')}
      action={{ text: translate('save'), loading: isBusy, onPress: save }}
    >
      <ScrollView contentContainerStyle={styles.page}>
        <Card style={styles.card}>
          <Switch
            text={translate('RIVOLock.passageMode')}
            sub={translate('slock.passageHint')}
            value={isOn}
            onChange={(value) => change({ isOn: value })}
          />
        </Card>
        {isOn ? (
          <>
            <Card style={styles.card}>
              <TextView text={translate('RIVOLock.inDay')} style={styles.title} />
              <Week value={mode.days} onValueChange={(days) => change({ days })} />
            </Card>
            <Card style={styles.card}>
              <Switch
                text={translate('RIVOLock.allTime')}
                value={isAllDay}
                onChange={(value) => change({ isAllDay: value })}
              />
              {isAllDay ? null : (
                <>
                  <TimeButtonTTlock
                    title={translate('RIVOLock.hoursStart')}
                    value={mode.start}
                    onChange={(start) => change({ start })}
                  />
                  <TimeButtonTTlock
                    title={translate('RIVOLock.hoursEnd')}
                    value={mode.end}
                    onChange={(end) => change({ end })}
                  />
                </>
              )}
            </Card>
          </>
        ) : null}
        {error ? <TextView text={error} role="alert" style={styles.error} /> : null}
      </ScrollView>
    </ScreenFrame>
  );
}

interface SwitchProps {
  text: string;
  sub?: string;
  value: boolean;
  onChange: (value: boolean) => void;
}

const Switch = ({ onChange, ...row }: SwitchProps) => (
  <MenuItem
    {...row}
    numberOfLines={2}
    right={<CustomSwitch value={row.value} onValueChange={onChange} />}
    onPress={() => onChange(!row.value)}
  />
);

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, gap: space.l },
  card: { alignItems: 'stretch', paddingVertical: space.m, gap: space.s, borderRadius: radius.l },
  title: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
  error: { textAlign: 'center', fontSize: fontSize.body, color: palette.red },
}));

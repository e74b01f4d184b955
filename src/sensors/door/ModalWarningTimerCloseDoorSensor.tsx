import { useRef, useState } from 'react';
import { View } from 'react-native';
import {
  type FlashHost,
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { ModalAction } from '../../components/ModalAction';
import { ItemNumPicker } from '../../components/pickers/ItemNumPicker';
import { TextView } from '../../components/TextView';
import { checkOnline } from '../../device/DeviceStatus';
import { changeRootExtra } from '../../device/rootExtra';
import { closeWarningOf } from './closeWarning';

interface ModalWarningTimerCloseDoorSensorProps {
  device: DeviceRecord;
  isVisible: boolean;
  onHind: () => void;
}

const MINUTE = 60;
const turned = (value: number) => (value + MINUTE) % MINUTE;

/** Asks how long a door may stand open before somebody is warned. */
export function ModalWarningTimerCloseDoorSensor(props: ModalWarningTimerCloseDoorSensorProps) {
  const { device, isVisible, onHind } = props;
  const palette = useTheme();
  const styles = useStyles();
  const host = useRef<FlashHost>(null);
  const stored = closeWarningOf(device);
  const [minutes, setMinutes] = useState(0);
  const [seconds, setSeconds] = useState(0);
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) {
      setMinutes(Math.floor(stored / MINUTE));
      setSeconds(stored % MINUTE);
    }
  }

  const save = async () => {
    if (!checkOnline(device)) return flashMessageShowWarning(translate('lostConnect'), host);
    if (minutes === 0 && seconds > 0)
      return flashMessageShowWarning(translate('ocsSensor.minTime'), host);
    const delay = minutes * MINUTE + seconds;
    try {
      setSaving(true);
      if (delay !== stored) await changeRootExtra(device, { timeout_close_door: delay });
      flashMessageShowSuccess(translate('success'));
      onHind();
    } catch (error) {
      flashMessageShowError(error);
    } finally {
      setSaving(false);
    }
  };

  const number = (
    title: 'selectMinute' | 'selectSecond',
    value: number,
    change: (value: number) => void,
  ) => (
    <ItemNumPicker
      title={translate(title)}
      value={value}
      max={MINUTE}
      textStyle={styles.number}
      onIncrement={() => change(turned(value + 1))}
      onDecrement={() => change(turned(value - 1))}
      onSelectValue={(text) => change(Number(text))}
    />
  );
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('warningClose')}
      noText={translate('exit')}
      yesText={translate('save')}
      isLoading={isSaving}
      fmLocalInstance={host}
      onHind={onHind}
      onYes={save}
    >
      <TextView text={translate('ocsSensor.warningCloseDoorDes')} style={styles.text} />
      <View style={styles.wheels}>
        {number('selectMinute', minutes, setMinutes)}
        <TextView text=":" style={styles.number} />
        {number('selectSecond', seconds, setSeconds)}
      </View>
      <View style={styles.note}>
        <IconView icon="alert-octagon-outline" iconSize={20} iconColor={palette.textWarning} />
        <TextView text={translate('ocsSensor.warningCloseDoorDes1')} style={styles.noteText} />
      </View>
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  text: {
    marginTop: space.s,
    marginHorizontal: space.l,
    textAlign: 'center',
    color: palette.textSubTitle,
  },
  wheels: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.m },
  number: { fontSize: 36 },
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    margin: space.l,
    padding: space.s,
    borderRadius: radius.m,
    backgroundColor: palette.bgWarning,
  },
  noteText: { flex: 1, fontSize: fontSize.small, color: palette.textWarning },
}));

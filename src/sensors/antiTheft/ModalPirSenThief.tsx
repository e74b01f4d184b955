import { useState } from 'react';
import { View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { CustomSlider } from '../../components/CustomSlider';
import { ModalAction } from '../../components/ModalAction';
import { TextView } from '../../components/TextView';
import { ThiefCmd } from '../../device/frames/ThiefCmd';
import { tellSetting } from '../tell';

const MAX_VALUE_PIR = 64;

interface ModalPirSenThiefProps {
  device: DeviceRecord;
  isVisible: boolean;
  onHind: () => void;
}

/** Asks how easily the alarm takes something for a motion. */
export function ModalPirSenThief({ device, isVisible, onHind }: ModalPirSenThiefProps) {
  const palette = useTheme();
  const styles = useStyles();
  const stored = Math.trunc(Number(device.pirSen)) || 0;
  const [value, setValue] = useState(stored);
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setValue(stored);
  }
  const save = async () => {
    if (value === stored) return onHind();
    setSaving(true);
    const isDone = await tellSetting(device, ThiefCmd.getCmdSetPirSensor(value));
    setSaving(false);
    if (isDone) onHind();
  };
  const length = Math.min(WIDTH_SCREEN * 0.72, 320);
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('sensitivity_setting')}
      yesText={translate('ok')}
      isLoading={isSaving}
      onHind={onHind}
      onYes={save}
    >
      <View style={styles.body}>
        <CustomSlider
          aria-label={translate('sensitivity_setting')}
          min={0}
          max={MAX_VALUE_PIR}
          value={value}
          onValueChange={setValue}
          showIcon={false}
          sliderLength={length}
          theme={palette}
        />
        <View style={[styles.ends, { width: length }]}>
          <TextView text={translate('high')} style={styles.end} />
          <TextView text={translate('low')} style={styles.end} />
        </View>
      </View>
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { padding: space.l, alignItems: 'center' },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
  end: { fontSize: fontSize.small, color: palette.textSubTitle },
}));

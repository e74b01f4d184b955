import { useState } from 'react';
import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { CustomSlider } from '../../components/CustomSlider';
import { IconView } from '../../components/IconView';
import { ModalAction } from '../../components/ModalAction';
import { TextView } from '../../components/TextView';
import { positionOf, thresholdAt } from './settings';

interface ModalPickerBrightnessProps {
  isVisible: boolean;
  onHind: () => void;
  /** 1 to 20; none while the sensor has not told it */
  value: number;
  /** Sends the threshold; the dialog waits for it, and closes when it gives true. */
  onSubmit: (threshold: number) => Promise<boolean>;
}

const SHADES = ['#020202', '#4c4c4c', '#7f7f7f', '#b2b2b2', '#e5e5e5', '#ffffff'] as const;

/** Asks how light it has to be for a motion sensor to take it for day. */
export function ModalPickerBrightness(props: ModalPickerBrightnessProps) {
  const { isVisible, onHind, value, onSubmit } = props;
  const palette = useTheme();
  const styles = useStyles();
  /** none until the thumb was moved: not every threshold has a position of its own */
  const [position, setPosition] = useState<number>();
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setPosition(undefined);
  }
  const save = async () => {
    const threshold = position === undefined ? value || 1 : thresholdAt(position);
    if (threshold === value) return onHind();
    setSaving(true);
    const isDone = await onSubmit(threshold);
    setSaving(false);
    if (isDone) onHind();
  };
  const length = Math.min(WIDTH_SCREEN * 0.72, 320);
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('mosSensor.selectBrightness')}
      noText={translate('exit')}
      yesText={translate('save')}
      isLoading={isSaving}
      onHind={onHind}
      onYes={save}
    >
      <View style={styles.body}>
        <TextView text={translate('mosSensor.brightnessHint')} style={styles.hint} />
        <CustomSlider
          aria-label={translate('mosSensor.selectBrightness')}
          min={0}
          max={100}
          value={position ?? positionOf(value)}
          onValueChange={setPosition}
          gradientColors={SHADES}
          showIcon={false}
          sliderLength={length}
          theme={palette}
        />
        <View style={[styles.ends, { width: length }]}>
          <IconView icon="moon-waning-crescent" iconSize={20} iconColor={palette.icon} />
          <IconView icon="white-balance-sunny" iconSize={20} iconColor={palette.icon} />
        </View>
      </View>
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { padding: space.l, alignItems: 'center', gap: space.s },
  hint: { textAlign: 'center', color: palette.textSubTitle },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
}));

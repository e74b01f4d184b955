import { View } from 'react-native';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { CustomSlider } from '../../components/CustomSlider';
import type { TimerPickerProps } from '../../device/timers';
import { timersOf } from '../../device/timers';
import { ActionList } from './ActionList';

/** percent */
const STEP = 5;

/** What the device does, in the way of its family or out of a list. */
export function ActionPicker({ device, value, onChange }: TimerPickerProps<unknown>) {
  const palette = useTheme();
  const timers = timersOf(device);
  if (!timers) return null;
  const Picker = timers.picker?.();
  if (Picker) return <Picker device={device} value={value} onChange={onChange} />;
  return (
    <>
      <ActionList device={device} value={value} onChange={onChange} />
      {typeof value === 'number' ? (
        <View style={{ alignItems: 'center', paddingBottom: space.s }}>
          <CustomSlider
            aria-label={timers.textOf(device, value)}
            theme={palette}
            showIcon={false}
            min={0}
            max={100}
            sliderLength={0.75 * WIDTH_SCREEN}
            value={value}
            onValueChange={(percent) => onChange(Math.round(percent / STEP) * STEP)}
          />
        </View>
      ) : null}
    </>
  );
}

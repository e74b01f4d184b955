import { View } from 'react-native';
import type { Numeric } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { size } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { MIN_TOUCH_SIZE } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { TextView } from '../TextView';
import { Touch } from '../Touch';

interface TimePickerProps {
  hour: Numeric;
  minute: Numeric;
  incrementHour: () => void;
  decrementHour: () => void;
  incrementMinute: () => void;
  decrementMinute: () => void;
  onPressHour?: () => void;
  onPressMinute?: () => void;
}

const row = { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } as const;
const text = { fontSize: size(45) };

/** An hour and a minute between arrows. The caller decides what each press does. */
export const TimePicker = (props: TimePickerProps) => (
  <View style={row}>
    <Column
      title="selectHour"
      value={props.hour}
      increment={props.incrementHour}
      decrement={props.decrementHour}
      onPress={props.onPressHour}
    />
    <TextView text=":" style={text} />
    <Column
      title="selectMinute"
      value={props.minute}
      increment={props.incrementMinute}
      decrement={props.decrementMinute}
      onPress={props.onPressMinute}
    />
  </View>
);

interface ColumnProps {
  title: TextKey;
  value: Numeric;
  increment: () => void;
  decrement: () => void;
  onPress?: () => void;
}

function Column({ title, value, increment, decrement, onPress }: ColumnProps) {
  const palette = useTheme();
  const label = translate(title);
  const arrow = (icon: string, action: TextKey, press: () => void) => (
    <Touch
      aria-label={`${label}: ${translate(action)}`}
      onPress={press}
      style={[row, { minWidth: MIN_TOUCH_SIZE, minHeight: MIN_TOUCH_SIZE }]}
    >
      <IconView icon={icon} iconSize={size(20)} iconColor={palette.icon} />
    </Touch>
  );
  return (
    <View style={{ alignItems: 'center' }}>
      {arrow('chevron-up', 'picker.more', increment)}
      <Touch aria-label={`${label}: ${value}`} disabled={!onPress} onPress={() => onPress?.()}>
        <TextView text={String(value)} style={text} />
      </Touch>
      {arrow('chevron-down', 'picker.less', decrement)}
    </View>
  );
}

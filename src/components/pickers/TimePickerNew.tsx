import { Fragment } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import type { Numeric } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { size } from '../../app/theme/metrics';
import { TextView } from '../TextView';
import { ItemNumPicker } from './ItemNumPicker';

export interface TimePickerNewProps {
  hour: Numeric;
  minute: Numeric;
  second?: Numeric;
  /** Hides the seconds */
  isHindSecond?: boolean;
  onChangeHour?: (hour: number) => void;
  onChangeMinute?: (minute: number) => void;
  onChangeSecond?: (second: number) => void;
  textStyle?: StyleProp<TextStyle>;
  containerStyle?: StyleProp<ViewStyle>;
}

interface Column {
  title: TextKey;
  value: Numeric;
  count: number;
  onChange?: (value: number) => void;
}
export const columnsOf = (props: TimePickerNewProps): Column[] => {
  const { hour, minute, second = 0, isHindSecond } = props;
  const columns: Column[] = [
    { title: 'selectHour', value: hour, count: 24, onChange: props.onChangeHour },
    { title: 'selectMinute', value: minute, count: 60, onChange: props.onChangeMinute },
    { title: 'selectSecond', value: second, count: 60, onChange: props.onChangeSecond },
  ];
  return isHindSecond ? columns.slice(0, 2) : columns;
};

/** Picker for a time of day or a duration, with arrows. The numbers wrap around to 0. */
export function TimePickerNew(props: TimePickerNewProps) {
  const text = [{ fontSize: size(40) }, props.textStyle];
  return (
    <View style={[styles.row, props.containerStyle]}>
      {columnsOf(props).map(({ title, value, count, onChange }, index) => {
        const now = Math.trunc(Number(value)) || 0;
        return (
          <Fragment key={title}>
            {index ? <TextView text=":" style={text} /> : null}
            <ItemNumPicker
              title={translate(title)}
              value={value}
              max={count}
              onIncrement={() => onChange?.((now + 1) % count)}
              onDecrement={() => onChange?.((now || count) - 1)}
              onSelectValue={onChange}
              textStyle={text}
            />
          </Fragment>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
});

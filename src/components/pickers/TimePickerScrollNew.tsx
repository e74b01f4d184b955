import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { padNumber } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { size } from '../../app/theme/metrics';
import { TextView } from '../TextView';
import { hours, minutes } from './CrossPlatformTimePicker';
import { WheelPicker } from './WheelPicker';

/** Filled by the picker when it is first shown. */
export interface TimeScrollHandle {
  sethour?: (hour: number) => void;
  setminute?: (minute: number) => void;
}
interface TimePickerScrollNewProps {
  /** the time to begin with */
  hParams: Numeric;
  mParams: Numeric;
  refTimePicker: TimeScrollHandle;
  /** gets texts of two digits */
  onValueChange: (hour: string, minute: string) => void;
  /** a tap on the number itself */
  onPressHour?: () => void;
  onPressMinute?: () => void;
}

/** points of a drag for one step */
const STEP = 40;

/** A time of day that is dragged up and down; a tap on a number asks for the exact one. */
export function TimePickerScrollNew(props: TimePickerScrollNewProps) {
  const { hParams, mParams, refTimePicker, onValueChange } = props;
  const [time, setTime] = useState({ hour: Number(hParams) || 0, minute: Number(mParams) || 0 });
  const change = (part: Partial<typeof time>) => {
    const next = { ...time, ...part };
    setTime(next);
    onValueChange(padNumber(next.hour), padNumber(next.minute));
  };
  const set = useEffectEvent(change);
  useEffect(() => {
    refTimePicker.sethour = (hour) => set({ hour });
    refTimePicker.setminute = (minute) => set({ minute });
  }, [refTimePicker]);
  return (
    <View style={styles.row}>
      <WheelPicker
        isEndless
        throwing={[1000 / STEP, 5]}
        itemHeight={STEP}
        dataSource={hours}
        selectedIndex={time.hour}
        onValueChange={(_, hour) => change({ hour })}
        onPress={props.onPressHour}
        aria-label={translate('hour')}
      />
      <TextView text=":" style={{ fontSize: size(24) }} />
      <WheelPicker
        isEndless
        throwing={[1000 / STEP, 10]}
        itemHeight={STEP}
        dataSource={minutes}
        selectedIndex={time.minute}
        onValueChange={(_, minute) => change({ minute })}
        onPress={props.onPressMinute}
        aria-label={translate('minute')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
});

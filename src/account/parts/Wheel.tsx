import { useEffect, useRef } from 'react';
import { ScrollView, View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';

interface WheelProps {
  label: string;
  values: readonly number[];
  value: number;
  onChange: (value: number) => void;
}

const ROW = TOUCH;
/** rows above and below the chosen one */
const AROUND = 2;
/** ms without movement after which the wheel has come to rest */
const REST = 120;

/** A column of numbers that turns under the finger; the one in the middle is chosen. */
export function Wheel({ label, values, value, onChange }: WheelProps) {
  const styles = useStyles();
  const list = useRef<ScrollView>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const place = values.indexOf(value);
  useEffect(() => list.current?.scrollTo({ y: place * ROW, animated: true }), [place]);
  useEffect(() => () => clearTimeout(timer.current), []);
  return (
    <View role="radiogroup" aria-label={label} style={styles.column}>
      <TextView text={label} style={styles.label} />
      <View style={styles.window}>
        <View style={styles.middle} />
        <ScrollView
          ref={list}
          showsVerticalScrollIndicator={false}
          snapToInterval={ROW}
          decelerationRate="fast"
          scrollEventThrottle={16}
          onLayout={() => list.current?.scrollTo({ y: place * ROW, animated: false })}
          onScroll={({ nativeEvent }) => {
            clearTimeout(timer.current);
            const next = values[Math.round(nativeEvent.contentOffset.y / ROW)];
            if (next !== undefined && next !== value)
              timer.current = setTimeout(() => onChange(next), REST);
          }}
          contentContainerStyle={{ paddingVertical: AROUND * ROW }}
        >
          {values.map((entry) => (
            <Touch
              key={entry}
              role="radio"
              aria-checked={entry === value}
              onPress={() => onChange(entry)}
              style={styles.row}
            >
              <TextView text={entry} style={[styles.text, entry === value && styles.chosen]} />
            </Touch>
          ))}
        </ScrollView>
      </View>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  column: { flex: 1, alignItems: 'center' },
  label: { fontSize: fontSize.small, color: palette.textSubTitle },
  window: { width: '100%', height: (2 * AROUND + 1) * ROW, marginTop: space.xs },
  middle: {
    position: 'absolute',
    top: AROUND * ROW,
    left: space.xs,
    right: space.xs,
    height: ROW,
    borderRadius: radius.m,
    backgroundColor: palette.itemSelected,
  },
  row: { height: ROW, alignItems: 'center', justifyContent: 'center' },
  text: { fontSize: fontSize.subtitle, color: palette.textHind },
  chosen: { color: palette.text, fontWeight: fontWeight.bold },
}));

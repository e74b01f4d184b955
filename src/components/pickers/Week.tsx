import { type StyleProp, View, type ViewStyle } from 'react-native';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight } from '../../app/theme/tokens';
import { TextView } from '../TextView';
import { Touch } from '../Touch';
import { conVertDataDayToWeek, setDataWeek } from './weekCodes';

interface WeekProps {
  /** codes of the chosen days: Monday 2 to Saturday 7, Sunday 1 */
  value: readonly unknown[] | null | undefined;
  /** gets the codes from Monday to Sunday; without it the row only shows them */
  onValueChange?: (codes: number[]) => void;
  contentContainerStyle?: StyleProp<ViewStyle>;
}

/** The days of the week, each to be chosen or not. */
export function Week({ value, onValueChange, contentContainerStyle }: WeekProps) {
  const styles = useStyles();
  const days = setDataWeek(value);
  const side = Math.min(WIDTH_SCREEN, 500) / 10;
  const toggle = (id: number) =>
    onValueChange?.(
      conVertDataDayToWeek(
        days.map((day) => (day.id === id ? { ...day, status: !day.status } : day)),
      ),
    );
  return (
    <View style={[styles.row, contentContainerStyle]}>
      {days.map(({ id, title, status }) => (
        <Touch
          key={id}
          role="checkbox"
          aria-checked={status}
          aria-label={translate(title)}
          disabled={!onValueChange}
          onPress={() => toggle(id)}
          hitSlop={3}
          style={[styles.day, { width: side, height: side }, status && styles.chosen]}
        >
          <TextView
            text={translate(title)}
            numberOfLines={1}
            style={[styles.text, status && styles.chosenText]}
          />
        </Touch>
      ))}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 6 },
  day: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
    borderWidth: 1,
    borderColor: palette.border,
    backgroundColor: palette.backgroundColor,
  },
  chosen: { borderColor: palette.main, backgroundColor: palette.main },
  text: { fontSize: fontSize.caption, fontWeight: fontWeight.bold },
  chosenText: { color: palette.onMain },
}));

import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, TOUCH } from '../../app/theme/tokens';
import { houseNow } from '../../app/time';
import { IconView } from '../IconView';
import { TextView } from '../TextView';
import { Touch } from '../Touch';
import { type Days, dateText, daysShown, isOpen, isSameDay, weekDays } from './month';

interface MonthCalendarProps extends Days {
  /** any day of the month that is shown */
  month: Date;
  onMonth: (month: Date) => void;
  selected?: Date | null;
  onSelect: (day: Date) => void;
  selectedDayColor?: string;
  selectedTextColor?: string;
}

/** One month, its weeks from Monday on. */
export function MonthCalendar(props: MonthCalendarProps) {
  const { month, onMonth, selected, onSelect } = props;
  const palette = useTheme();
  const styles = useStyles();
  const turn = (by: number) => (
    <Touch
      aria-label={translate(by < 0 ? 'calendar.previousMonth' : 'calendar.nextMonth')}
      onPress={() => onMonth(new Date(month.getFullYear(), month.getMonth() + by, 1))}
      style={styles.turn}
    >
      <IconView
        icon={by < 0 ? 'chevron-left' : 'chevron-right'}
        iconColor={palette.icon}
        iconStyle={{ margin: 0 }}
      />
    </Touch>
  );
  const today = houseNow();
  return (
    <View>
      <View style={styles.header}>
        {turn(-1)}
        <TextView
          text={dateText(month, 'calendar.month')}
          aria-live="polite"
          style={styles.title}
        />
        {turn(1)}
      </View>
      <View style={styles.grid}>
        {weekDays.map((day) => (
          <View key={day} aria-hidden style={styles.cell}>
            <TextView text={translate(day).toUpperCase()} style={styles.weekDay} />
          </View>
        ))}
        {daysShown(month).map((day) => {
          const isChosen = isSameDay(day, selected);
          const isClosed = !isOpen(day, props);
          const isOther = day.getMonth() !== month.getMonth();
          return (
            <View key={day.getTime()} style={styles.cell}>
              <Touch
                aria-label={dateText(day, 'calendar.day')}
                role="radio"
                aria-checked={isChosen}
                disabled={isClosed}
                onPress={() => {
                  onSelect(day);
                  if (isOther) onMonth(day);
                }}
                style={[
                  styles.day,
                  isSameDay(day, today) && styles.today,
                  isChosen && styles.chosen,
                  isChosen && props.selectedDayColor && { backgroundColor: props.selectedDayColor },
                  isOther ? styles.other : isClosed && styles.closed,
                ]}
              >
                <TextView
                  text={day.getDate()}
                  style={[
                    styles.number,
                    isChosen && {
                      color: props.selectedTextColor ?? palette.calendar.selectedDayText,
                    },
                  ]}
                />
              </Touch>
            </View>
          );
        })}
      </View>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  header: { flexDirection: 'row', alignItems: 'center', marginBottom: 8 },
  title: {
    flex: 1,
    textAlign: 'center',
    fontSize: fontSize.subtitle,
    fontWeight: fontWeight.bold,
  },
  turn: {
    width: TOUCH,
    height: TOUCH,
    borderRadius: TOUCH / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.calendar.navButtonBackground,
  },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: `${100 / 7}%`, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  weekDay: { fontSize: 11, fontWeight: fontWeight.medium, color: palette.calendar.weekDayText },
  day: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  today: { borderWidth: 1, borderColor: palette.calendar.todayBorderColor },
  chosen: { backgroundColor: palette.calendar.selectedDayBackground },
  other: { opacity: 0.25 },
  closed: { opacity: 0.4 },
  number: { fontSize: fontSize.body, fontVariant: ['tabular-nums'] },
}));

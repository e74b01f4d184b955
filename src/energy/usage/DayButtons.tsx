import type { DateLike } from '../../app/helpers/dates';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { writeDay } from '../../app/written';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import type { Edge } from './spanChoice';

interface DayButtonsProps {
  days: Record<Edge, DateLike | null>;
  /** the one that the calendar below asks for */
  asked?: Edge;
  onPress: (edge: Edge) => void;
}

/** From which day to which other one, side by side in a row. */
export function DayButtons({ days, asked, onPress }: DayButtonsProps) {
  const styles = useStyles();
  return (['start', 'end'] as const).map((edge) => {
    const title = translate(edge === 'start' ? 'ATM.fromDate' : 'ATM.toDate');
    const day = days[edge];
    const text = day ? writeDay(day) : '--';
    return (
      <Touch
        key={edge}
        aria-label={`${title} ${text}`}
        aria-current={asked ? asked === edge : undefined}
        onPress={() => onPress(edge)}
        style={[styles.day, asked === edge && styles.asked]}
      >
        <TextView text={title} style={styles.title} />
        <TextView text={text} style={styles.date} />
      </Touch>
    );
  });
}

const useStyles = makeStyles((palette) => ({
  day: {
    flex: 1,
    minHeight: TOUCH,
    alignItems: 'center',
    padding: space.s,
    borderRadius: radius.m,
    borderWidth: 2,
    borderColor: 'transparent',
    backgroundColor: palette.bgButtonSecond,
  },
  asked: { borderColor: palette.main },
  title: { fontSize: fontSize.caption, color: palette.textSubTitle },
  date: { fontSize: fontSize.body, fontWeight: fontWeight.bold },
}));

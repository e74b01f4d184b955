import { KEY_CALENDAR_A_DAY } from '../../../app/constants/routes';
import { RootNavigator } from '../../../app/navigation/RootNavigator';
import { useAppSelector } from '../../../app/store';
import { translate } from '../../../app/texts/translate';
import { formatDay, formatDayAndMonth } from '../../../app/time/format';
import { getLunarDate } from '../../../app/time/lunar';
import { useToday } from '../../../app/time/useToday';
import { Lines } from './Card';

/** Current date, and the lunar date as in "(05/11 AL)" unless the user has disabled it. */
export function useDates(): { today: string; lunar?: string } {
  const today = useToday();
  const isShown = useAppSelector(({ setting }) => setting.showLunarDay);
  return { today: formatDay(today), lunar: isShown ? lunarText(today) : undefined };
}

function lunarText(today: Date): string {
  const { day, month } = getLunarDate(today.getDate(), today.getMonth() + 1, today.getFullYear());
  return translate('header.lunarDay', { date: formatDayAndMonth(day, month) });
}

export const openCalendar = () => RootNavigator.navigate(KEY_CALENDAR_A_DAY);

/** Today's date, without the year if there is little space. */
export function Today({ isShort }: { isShort: boolean }) {
  const date = useToday();
  const { today, lunar } = useDates();
  const day = isShort ? formatDayAndMonth(date.getDate(), date.getMonth() + 1) : today;
  return <Lines lines={[day, lunar, translate('today')]} isAtEnd onPress={openCalendar} />;
}

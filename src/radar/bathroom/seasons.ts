import type { DeviceRecord, Numeric } from '../../app/records';
import { houseNow } from '../../app/time';
import { writeDayAndMonth } from '../../app/written';

/** A day of any year. */
export interface DayOfYear {
  day: number;
  /** from 1 */
  month: number;
}

/** Of the moment in s that the controller keeps; none for what is no date. */
export function dayIn(time: Numeric | undefined): DayOfYear | undefined {
  if (!Number(time)) return;
  const date = new Date(Number(time) * 1000);
  return { day: date.getDate(), month: date.getMonth() + 1 };
}

/** s: noon of that day, so that it is the same day in the zones around */
export const timeOf = ({ day, month }: DayOfYear, year = houseNow().getFullYear()): number =>
  new Date(year, month - 1, day, 12).getTime() / 1000;

/** "01/05" */
export const dayText = (date: DayOfYear | undefined): string =>
  date ? writeDayAndMonth(date.day, date.month) : '--/--';

export const daysInMonth = (month: number) =>
  new Date(houseNow().getFullYear(), month, 0).getDate();

const place = ({ day, month }: DayOfYear) => month * 31 + day;

/** Whether it is summer for the controller. The days on which the seasons begin count as winter. */
export function isSummer({ timeSummer, timeWinter }: DeviceRecord, now = houseNow()): boolean {
  const [summer, winter] = [dayIn(timeSummer), dayIn(timeWinter)];
  if (!summer || !winter) return false;
  const today = place({ day: now.getDate(), month: now.getMonth() + 1 });
  const hasBegun = today > place(summer);
  const isBeforeWinter = today < place(winter);
  return place(summer) > place(winter) ? hasBegun || isBeforeWinter : hasBegun && isBeforeWinter;
}

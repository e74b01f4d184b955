import { equalVal } from '../../app/helpers/values';
import { weekDays } from './month';

/** A day of the week. Its code counts from Sunday, 1, while people see Monday first. */
interface WeekDay {
  id: number;
  title: (typeof weekDays)[number];
  value: number;
  status: boolean;
}

/** The seven days, those of a list of codes marked. */
export const setDataWeek = (codes?: readonly unknown[] | null): WeekDay[] =>
  weekDays.map((title, index) => {
    const value = ((index + 1) % 7) + 1;
    const status = !!codes?.some((code) => equalVal(code, value));
    return { id: index + 1, title, value, status };
  });
export { setDataWeek as convertWeekToDataDay };

/** The codes of the marked days, Monday first. */
export const conVertDataDayToWeek = (days: readonly WeekDay[]): number[] =>
  days.filter(({ status }) => status).map(({ value }) => value);

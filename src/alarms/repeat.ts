import {
  DEFAULT_WEEK_ALARM,
  LAST_DAY_OF_MONTH,
  NAME_ALARM_BASE,
  NAME_ALARM_LOOP,
  NAME_ALARM_MONTH,
  NAME_ALARM_SUNRISE,
  NAME_ALARM_SUNSET,
} from '../app/constants/alarms';
import {
  clockText,
  convertDateToStr,
  convertTimeToSecondByText,
  convertTimeToStringSql,
  parseArrayString,
  toDate,
} from '../app/helpers/dates';
import { type TextKey, translate } from '../app/texts/translate';
import { houseNow } from '../app/time';
import { writeDay } from '../app/written';
import { setDataWeek } from '../components/pickers/weekCodes';
import type { AlarmRecord } from './records';

/** When a timer runs. What belongs to another `type` is kept, in case the person comes back to it. */
export interface Repeat {
  /** `NAME_ALARM_*` */
  type: string;
  hour: number;
  minute: number;
  /** of a timer that runs once */
  date: Date;
  /** codes of weekdays, Monday first */
  week: readonly number[];
  /** `LAST_DAY_OF_MONTH` for the last one */
  monthDay?: number;
}

/** At sunrise or sunset, on certain days of the week. */
export const isSunny = (type: string) => type === NAME_ALARM_SUNRISE || type === NAME_ALARM_SUNSET;
export const isWeekly = (type: string) => type === NAME_ALARM_LOOP || isSunny(type);

/** Every day from now on, a minute from now. */
export function newRepeat(): Repeat {
  const date = new Date(houseNow().getTime() + 60_000);
  return {
    ...{ type: NAME_ALARM_LOOP, date, week: DEFAULT_WEEK_ALARM, monthDay: date.getDate() },
    ...{ hour: date.getHours(), minute: date.getMinutes() },
  };
}

/** The same timer, repeated in another way. It cannot run once on a day that has passed. */
export function repeatedAs(repeat: Repeat, type: string): Repeat {
  const today = houseNow();
  const hasPassed = convertDateToStr(repeat.date) < convertDateToStr(today);
  return { ...repeat, type, ...(hasPassed && { date: today }) };
}

const daysIn = ({ alarm_week }: AlarmRecord) => parseArrayString(alarm_week).map(Number);

export function repeatOf(alarm: AlarmRecord): Repeat {
  const { alarm_type: type, alarm_time: time = '' } = alarm;
  const days = daysIn(alarm);
  const minutes = Math.floor(convertTimeToSecondByText(time) / 60);
  const date = toDate(time);
  const isMonthly = type === NAME_ALARM_MONTH;
  return {
    ...newRepeat(),
    ...{ type, hour: Math.floor(minutes / 60), minute: minutes % 60 },
    ...(!Number.isNaN(date.getTime()) && { date }),
    ...(isMonthly ? { monthDay: days[0] } : days.length > 0 && { week: days }),
  };
}

/** The days that are stored with a timer. */
export function daysOf({ type, week, monthDay }: Repeat): readonly number[] {
  if (isWeekly(type)) return week;
  return type === NAME_ALARM_MONTH && monthDay ? [monthDay] : [];
}

/** The moment that is stored with a timer, without its seconds. */
export const momentOf = ({ type, date, hour, minute }: Repeat) =>
  convertTimeToStringSql(type === NAME_ALARM_MONTH ? houseNow() : date, hour, minute);

/** True while the moment "YYYY-MM-DD HH:mm" still lies before us. */
export const checkPastTime = (text: string) => toDate(text).getTime() > houseNow().getTime();

/** Why a timer would never run. */
export function problemOf(repeat: Repeat): TextKey | undefined {
  const { type } = repeat;
  if (type === NAME_ALARM_BASE)
    return checkPastTime(momentOf(repeat)) ? undefined : 'errorPastTime';
  return daysOf(repeat).length === 0 ? 'weekEmpty' : undefined;
}

/** It was to run once, and has: a later time makes a new timer of it. */
export const hasHadItsDay = (alarm: AlarmRecord) =>
  alarm.alarm_type === NAME_ALARM_BASE && !!problemOf(repeatOf(alarm));

/** A weekly timer that would run today, had its time not passed. */
export function hasPassedToday({ type, week, hour, minute }: Repeat): boolean {
  const now = houseNow();
  const isToday = type === NAME_ALARM_LOOP && week.includes(now.getDay() + 1);
  return isToday && houseNow().setHours(hour, minute, 0, 0) < now.getTime();
}

const sun: Record<string, TextKey> = {
  [NAME_ALARM_SUNRISE]: 'alarm.sunrise',
  [NAME_ALARM_SUNSET]: 'alarm.sunset',
};
/** "07:05", or that of the sun in words. */
export const timeText = ({ type, hour, minute }: Repeat) => {
  const word = sun[type];
  return word ? translate(word) : clockText(hour, minute);
};

function weekText(week: readonly number[]): string {
  const days = setDataWeek(week).filter(({ status }) => status);
  return days.length === 7
    ? translate('alarm.timerIsAlwaysRunning')
    : days.map(({ title }) => translate(title)).join(', ');
}

/** On which days a timer runs. */
export function dayText({ type, date, week, monthDay }: Repeat): string {
  if (isWeekly(type)) return weekText(week);
  if (type !== NAME_ALARM_MONTH) return translate('alarm.onDate', { date: writeDay(date) });
  return monthDay === LAST_DAY_OF_MONTH
    ? translate('alarm.endOfMonthTitle')
    : translate('alarm.titleAlarmMonth', { day: monthDay });
}

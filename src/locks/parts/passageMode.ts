import { clockOf, formatDate } from '../../app/helpers/dates';
import { type TextKey, translate } from '../../app/texts/translate';
import { houseNow } from '../../app/time';
import type { LockTimes } from '../../device/frames/lockWords';
import { daysOfFlags, everyDay, flagsOfDays, weekText } from './period';

/** When a lock stays open: on some days of the week, all day or for some hours. */
export interface PassageMode {
  isOn: boolean;
  isAllDay: boolean;
  /** minutes after midnight */
  start: number;
  end: number;
  /** Monday 2 to Saturday 7, Sunday 1 */
  days: number[];
}

const OFF = '00/00/2000 00:00';
const ALL_DAY = ['00/00/2000 00:01', '00/00/2000 23:59'] as const;

/** "DD/MM/YYYY HH:mm": only the time counts. */
const minutesOf = (text: string) => {
  const [hours = 0, minutes = 0] = (text.split(' ')[1] ?? '').split(':').map(Number);
  return hours * 60 + minutes;
};
/** The same time today, also on the days when the clocks change. */
const todayAt = (minutes: number) => {
  const now = houseNow();
  return formatDate(
    new Date(now.getFullYear(), now.getMonth(), now.getDate(), 0, minutes),
    'DD/MM/YYYY HH:mm',
  );
};

const MORNING = 8 * 60;
const EVENING = 17 * 60;

/** What the lock has told last; one that has told nothing is not in passage mode. */
export function readPassageMode(told: Partial<LockTimes> | undefined): PassageMode {
  const { startTime = OFF, endTime = OFF, dow } = told ?? {};
  const isOn = startTime !== OFF || endTime !== OFF;
  const isAllDay = startTime === ALL_DAY[0] || endTime === ALL_DAY[1];
  const hasHours = isOn && !isAllDay;
  const chosen = daysOfFlags(dow);
  return {
    ...{ isOn, isAllDay, days: chosen.length > 0 ? chosen : [...everyDay] },
    start: hasHours ? minutesOf(startTime) : MORNING,
    end: hasHours ? minutesOf(endTime) : EVENING,
  };
}

/** "Mon, Wed, 09:00 – 10:00" */
export function passageText({ days, isAllDay, start, end }: PassageMode): string {
  const week =
    days.length === everyDay.length
      ? translate('RIVOLock.everyDay')
      : weekText({ dow: flagsOfDays(days) });
  const hours = isAllDay ? translate('RIVOLock.allTime') : `${clockOf(start)} – ${clockOf(end)}`;
  return `${week}, ${hours}`;
}

/** What the person has to put right first. */
export function wrongIn({ isOn, isAllDay, start, end, days }: PassageMode): TextKey | undefined {
  if (!isOn) return undefined;
  if (!isAllDay && start >= end) return 'RIVOLock.timeStartAfterTimeEnd';
  return days.length === 0 ? 'RIVOLock.youDoNotSellectDateIntoWeek' : undefined;
}

/** What the lock is told. */
export function tellPassageMode({ isOn, isAllDay, start, end, days }: PassageMode): LockTimes {
  const dow = flagsOfDays(days);
  if (!isOn) return { startTime: OFF, endTime: OFF, dow };
  const [startTime, endTime] = isAllDay ? ALL_DAY : [todayAt(start), todayAt(end)];
  return { startTime, endTime, dow };
}

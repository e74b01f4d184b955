import { clockText } from '../../app/helpers/dates';
import { type DayTime, minutesOf } from '../detail/dayTime';

/**
 * When a camera watches: seven days from Sunday on, each with the same six slots, written as
 * "1 22:00:00-24:00:00". A slot has one span of time, and is switched on or off day by day.
 */
export type AlarmWeek = readonly (readonly string[])[];

/** One slot over the whole week. Days are numbered from Sunday, 1, to Saturday, 7. */
export interface AlarmSlot {
  /** its place among the six */
  slot: number;
  start: DayTime;
  end: DayTime;
  days: number[];
}

const SLOTS = 6;
const ALL_DAY = '00:00:00-23:59:59';

const timeOf = (text = ''): DayTime => {
  const [hour = 0, minute = 0] = text.split(':').map(Number);
  return { hour, minute };
};
export const textOf = ({ hour, minute }: DayTime) => clockText(hour, minute);

/** A camera that was never told anything watches day and night. */
export const defaultWeek = (): AlarmWeek =>
  Array.from({ length: 7 }, () => [`1 ${ALL_DAY}`, ...new Array(SLOTS - 1).fill(`0 ${ALL_DAY}`)]);

/** The week that a camera keeps. */
export const weekOf = (kept: AlarmWeek): AlarmWeek => (kept.length ? kept : defaultWeek());

const isOn = (text = '') => text.startsWith('1');

/** The slots that are on for at least one day. */
export const slotsOf = (week: AlarmWeek): AlarmSlot[] =>
  Array.from({ length: SLOTS }, (_, slot) => {
    const [start, end] = (week[0]?.[slot] ?? '').slice(2).split('-');
    const days = week.flatMap((day, index) => (isOn(day[slot]) ? [index + 1] : []));
    return { slot, start: timeOf(start), end: timeOf(end), days };
  }).filter(({ days }) => days.length > 0);

/** The first slot for a new span, or undefined. The first of all is the camera's own. */
export const freeSlot = (week: AlarmWeek): number | undefined => {
  const used = slotsOf(week).map(({ slot }) => slot);
  return [1, 2, 3, 4, 5].find((slot) => !used.includes(slot));
};

export const withSlot = (week: AlarmWeek, { slot, start, end, days }: AlarmSlot): AlarmWeek =>
  week.map((day, index) =>
    day.map((text, place) =>
      place === slot
        ? `${days.includes(index + 1) ? 1 : 0} ${textOf(start)}:00-${textOf(end)}:00`
        : text,
    ),
  );

export const withoutSlot = (week: AlarmWeek, slot: number): AlarmWeek =>
  withSlot(week, {
    slot,
    start: { hour: 0, minute: 0 },
    end: { hour: 23, minute: 59 },
    days: [],
  });

export const isSpan = ({ start, end }: Pick<AlarmSlot, 'start' | 'end'>) =>
  minutesOf(start) < minutesOf(end);

import type { AlarmRecord } from '../../alarms/records';
import { getListAlarmDevice } from '../../alarms/requests';
import { convertDateToStr } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { done, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentUser } from '../../app/session';
import { houseNow } from '../../app/time';
import { ThiefCmd } from '../../device/frames/ThiefCmd';

/** One end of a time in which the house is guarded. */
export interface ThiefScheduleEntry {
  id?: Numeric;
  alarm_type: string;
  alarm_week: string;
  /** "YYYY-MM-DD HH:mm"; all days repeat, so the date has no meaning */
  alarm_time: string;
  /** the command that the alarm gets then */
  value: string;
}

/** Older alarms have pairs of a start and an end, newer ones single timers. */
export interface ThiefSchedule {
  alarm_slot: Numeric;
  active: Numeric;
  alarm: [start: ThiefScheduleEntry, stop: ThiefScheduleEntry];
}

export const isPair = (entry: ThiefSchedule | AlarmRecord): entry is ThiefSchedule =>
  'alarm' in entry;

/** What a command sets; nothing when it cannot be read. */
export function commandOf({ value }: { value?: string }): { en?: Numeric; sm?: Numeric } {
  try {
    const command = JSON.parse(value ?? '');
    return typeof command === 'object' && command !== null ? command : {};
  } catch {
    return {};
  }
}
export const isGuarding = (entry: { value?: string }) =>
  equalVal(commandOf(entry).sm, ThiefCmd.MODE_ANTI_THEFT);

/** "HH:mm" of an entry */
export const timeOf = ({ alarm_time = '' }: { alarm_time?: string }): string =>
  (alarm_time.split(' ').at(-1) ?? '').slice(0, 5);

interface Times {
  start: string;
  stop: string;
  /** `ThiefCmd.MODE_*` */
  mode: number;
}

const ALL_DAYS = '[1, 2, 3, 4, 5, 6, 7]';
const today = () => convertDateToStr(houseNow());
/** The server compares this text with its own: it has these blanks. */
const stopCommand = () => `{"thief":220, "en": 0, "u": ${currentUser()?.id ?? 0}}`;

/** Both ends of a time; a known one keeps the ids of its entries. */
export const entriesOf = (
  { start, stop, mode }: Times,
  known?: ThiefSchedule['alarm'],
): ThiefScheduleEntry[] => [
  {
    ...(known && { id: known[0].id }),
    alarm_type: 'enable_thief',
    alarm_week: ALL_DAYS,
    alarm_time: `${today()} ${start}`,
    value: ThiefCmd.setOperatingMode(mode),
  },
  {
    ...(known && { id: known[1].id }),
    alarm_type: 'disable_thief',
    alarm_week: ALL_DAYS,
    alarm_time: `${today()} ${stop}`,
    value: stopCommand(),
  },
];

export const addAlarmThief = async (device_id: string, entries: ThiefScheduleEntry[]) => {
  const alarm = JSON.stringify(entries);
  const isSame = (kept: ThiefScheduleEntry[]) =>
    entries.every(
      (entry, place) =>
        timeOf(entry) === timeOf(kept[place] ?? {}) && entry.value === kept[place]?.value,
    );
  return done(
    await once({
      name: ['guard', device_id, alarm],
      send: () => RequestClient.asUser(ApiUrlTable.urlAddAlarmThief(), { device_id, alarm }),
      // Two that guard in the same hours are as good as one.
      look: async () => {
        const { data } = await getListAlarmDevice({ id: device_id });
        return (data ?? []).some(
          (kept: AlarmRecord | ThiefSchedule) => isPair(kept) && isSame(kept.alarm),
        );
      },
    }),
  );
};

export const updateAlarmThief = (entries: ThiefScheduleEntry[]) =>
  RequestClient.asUser(ApiUrlTable.urlUpdateAlarmThief(), { alarm: JSON.stringify(entries) });

/** Switches a time on or off; the server wants all of it again. */
export const activateAlarmThief = ({ alarm: [start, stop] }: ThiefSchedule, isActive: boolean) => {
  const entry = ({ id, alarm_time }: ThiefScheduleEntry, alarm_type: string, value: string) => ({
    ...{ id, alarm_type, alarm_week: ALL_DAYS, alarm_time, value },
  });
  return RequestClient.asUser(ApiUrlTable.urlUpdateAlarmThief(), {
    active: isActive ? 1 : 0,
    alarm: JSON.stringify([
      entry(start, 'enable_thief', start.value),
      entry(stop, 'disable_thief', stopCommand()),
    ]),
  });
};

export const deleteAlarmThief = (device_id: string, alarm_slot: Numeric) =>
  RequestClient.asUser(ApiUrlTable.urlDeleteAlarmThief(), { device_id, alarm_slot });

import { oldAntiTheftAlarm } from '../../simulator/devices/antiTheft';
import {
  activateAlarmThief,
  addAlarmThief,
  type DeviceRecord,
  deleteAlarmThief,
  entriesOf,
  getAllDeviceByRoom,
  isPair,
  loadNow,
  schedulesQuery,
  type ThiefEntry,
  type ThiefSchedule,
  timeOf,
  updateAlarmThief,
} from '../app';
import type { Changes, Use } from './changes';
import { describeList, entryAt, gone, keysOf, listOf, loaded, turning } from './entries';
import { firstRoomOf, flip, homeOf, other, request, rooms, untilNothingIsUnderWay } from './house';

const alarm = () =>
  getAllDeviceByRoom(rooms()).find(({ name }) => name === 'Siren') as DeviceRecord;
const query = () => schedulesQuery(alarm().id);
const withId = (schedule: ThiefSchedule) => ({ ...schedule, id: schedule.alarm_slot });
const schedules = () => listOf(query()).filter(isPair).map(withId);
const stored = async () => (await loaded(query())).filter(isPair).map(withId);

/** Added schedules start at an odd minute. */
function nameOf({ alarm: [start, stop] }: ThiefSchedule) {
  const isNew = Number(timeOf(start).split(':')[1]) % 2 === 1;
  return `${isNew ? 'new ' : ''}${timeOf(start)} – ${timeOf(stop)}`;
}
const two = (number: number) => String(number).padStart(2, '0');
/** A period that differs for each `n`. `odd`: 1 for new schedules */
const periodOf = (n: number, odd: 0 | 1) => ({
  start: `${two(n % 24)}:${two(odd + 2 * (Math.floor(n / 24) % 30))}`,
  stop: '23:00',
  mode: 0,
});

const usesOf = (title: string, at: number): Record<string, Use> => ({
  [`turns ${title} on or off`]: turning(
    () => entryAt(schedules(), at),
    nameOf,
    (schedule, isActive) => activateAlarmThief(alarm().id, schedule, isActive),
  ),
  [`deletes ${title}`]: {
    way: 'busy',
    load: () => loadNow(query()),
    tap() {
      const schedule = entryAt(schedules(), at);
      return (
        schedule && {
          wish: gone(nameOf(schedule), schedule.id),
          act: () => deleteAlarmThief(alarm().id, schedule.alarm_slot),
        }
      );
    },
  },
});

/** When an older alarm system guards the house */
export const alarmSchedules: Changes = {
  title: 'schedules of an alarm system',
  build(world) {
    world.addDevice(homeOf(world), firstRoomOf(world), oldAntiTheftAlarm, ['Siren', 'Siren lamp']);
  },
  async prepare() {
    await addAlarmThief(alarm().id, entriesOf(periodOf(6, 0)));
    await addAlarmThief(alarm().id, entriesOf(periodOf(7, 0)));
  },
  queries: () => [query()],
  shown: () => describeList(schedules(), nameOf),
  stored: async () => describeList(await stored(), nameOf),
  uses: {
    'adds a schedule': {
      way: 'busy',
      load: async () => {},
      tap(n) {
        const entries = entriesOf(periodOf(n, 1));
        const name = nameOf({ alarm: entries } as ThiefSchedule);
        return { wish: { [name]: '1' }, act: () => addAlarmThief(alarm().id, entries) };
      },
    },
    'changes a schedule': {
      way: 'busy',
      load: () => loadNow(query()),
      tap(n) {
        const known = entryAt(schedules(), 0);
        if (!known || nameOf(known).startsWith('new ')) return undefined;
        const entries = entriesOf(periodOf(n, 0), known.alarm);
        return {
          wish: { [`name of ${known.id}`]: nameOf({ ...known, alarm: entries }) },
          act: () => updateAlarmThief(alarm().id, known, entries),
        };
      },
    },
    ...usesOf('the first schedule', 0),
    ...usesOf('the last schedule', -1),
  },
  others: {
    async 'another phone turns the first schedule on or off'() {
      await untilNothingIsUnderWay();
      const { data } = await request('Alarm/getListAlarm', { device_id: alarm().id });
      const [first] = (data as ThiefEntry[]).filter(isPair).map(withId);
      if (!first) return undefined;
      const next = flip(first.active);
      return other(
        'Thief/updateAlarm',
        { active: next, alarm: JSON.stringify(first.alarm) },
        keysOf(nameOf(first), first.id, next),
      );
    },
    async 'another phone deletes the first schedule'() {
      const [first] = schedules();
      return (
        first &&
        other(
          'Thief/deleteAlarm',
          { device_id: alarm().id, alarm_slot: first.alarm_slot },
          gone(nameOf(first), first.id),
        )
      );
    },
  },
};

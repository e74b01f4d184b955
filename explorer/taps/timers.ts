import { clockSwitch } from '../../simulator/devices/clockSwitch';
import type { Device } from '../../simulator/devices/device';
import {
  activateTimer,
  appStore,
  currentDevices,
  deleteTimers,
  deviceOf,
  failureOfDecision,
  requestClockAlarms,
  routes,
  saveTimer,
} from '../app';
import { finish } from '../engine/clock';
import type { Build, States, Use } from './device';
import { onOff } from './uses';

// Timers that a device stores and runs itself

const NAME = 'Heater';
const HOURS = [6, 7];
const timeOf = (hour: number) => `${hour}:10`;
/** The store of the app in which the user has seen the list since its start */
let seenIn: unknown;
/** As the list of timers does whenever it appears */
async function load() {
  const device = currentDevices().find(({ name }) => name === NAME);
  // The user may have signed out.
  if (device) await requestClockAlarms(device).catch(() => {});
  seenIn = appStore;
}

/** Whether a text such as “2030-01-14 06:10:00” contains this time */
const isAt = (time: string, text: unknown) => new RegExp(` 0?${time}:`).test(String(text));

const stateOf = (timers: readonly { active?: unknown }[]) =>
  timers.length > 1 ? 'there twice' : timers[0] ? onOff(Number(timers[0].active)) : 'gone';
const listed = (time: string) =>
  appStore
    .getState()
    .alarm.listOfflineAlarm.filter(({ alarm_time = '' }) => isAt(time, alarm_time));

export const clockTimers: Build = (world, house, room) => {
  const device: Device = world.addDevice(house, room, clockSwitch, [NAME]);
  const stored = (time: string): { id: number; active: number }[] =>
    device.state.alarms.filter(({ alarm }: { alarm: string }) => isAt(time, alarm));

  /** What the user changes until the device has confirmed it. The page accepts nothing else for it. */
  const busy = new Set<string>();
  const run = async (time: string, make: () => Promise<unknown>) => {
    const showFailed = failureOfDecision(() => run(time, make));
    busy.add(time);
    await make().catch(showFailed);
    busy.delete(time);
    await load();
  };
  const usesAt = (hour: number): Use[] => {
    const time = timeOf(hour);
    const repeat = { type: 'loop' as const, hour, minute: 10, week: [2, 3], date: new Date() };
    const change = (make: (timer: ReturnType<typeof listed>[number]) => Promise<unknown>) => () => {
      const [timer] = listed(time);
      if (!timer || timer.isPending || busy.has(time)) return false;
      void run(time, () => make(timer));
    };
    const next = () => stateOf(listed(time)) !== 'on';
    return [
      {
        what: `adds a timer for ${time}`,
        wish: () => ({ [time]: 'on' }),
        act() {
          if (seenIn !== appStore) void load();
          if (seenIn !== appStore || listed(time).length > 0 || busy.has(time)) return false;
          void run(time, () => saveTimer(deviceOf(NAME), { repeat, choice: 'on' }, 'clock'));
        },
      },
      {
        what: `switches the timer for ${time}`,
        wish: () => ({ [time]: onOff(next()) }),
        act: change((timer) => activateTimer(deviceOf(NAME), timer, next())),
      },
      {
        what: `deletes the timer for ${time}`,
        wish: () => ({ [time]: 'gone' }),
        act: change((timer) => deleteTimers(deviceOf(NAME), [timer])),
      },
    ];
  };
  return {
    device,
    parts: Object.fromEntries(
      HOURS.map(timeOf).map((time) => [
        time,
        { record: NAME, real: () => stateOf(stored(time)), shown: () => stateOf(listed(time)) },
      ]),
    ),
    uses: HOURS.flatMap(usesAt),
    others: {},
    meaning: ({ kestiswrtc: code, ...frame }): States => {
      if (code === 201) {
        const time = HOURS.map(timeOf).find((one) => isAt(one, frame.alarm));
        return time ? { [time]: onOff(Number(frame.active)) } : {};
      }
      const time = HOURS.map(timeOf).find((one) => stored(one).some(({ id }) => id === frame.id));
      if (!time) return {};
      return code === 202
        ? { [time]: 'gone' }
        : code === 205
          ? { [time]: onOff(frame.active) }
          : {};
    },
    complete: () => finish(load()),
    page: routes.KEY_NAME_LIST_ALARM,
    isSetting: true,
  };
};

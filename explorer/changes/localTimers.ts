import { clockSwitch } from '../../simulator/devices/clockSwitch';
import type { Device, Frame } from '../../simulator/devices/device';
import type { Gateway } from '../../simulator/gateways/gateway';
import { type GatewayState, meshSwitch, newGateway } from '../../simulator/gateways/models';
import { addGateway } from '../../simulator/houses/gateway';
import type { House, Room, World } from '../../simulator/world';
import {
  activateTimer,
  allTimersOf,
  appStore,
  deleteCollection,
  deleteTimers,
  equalVal,
  getAllDeviceByRoom,
  getCollectionAutoLan,
  hostTimersIn,
  hostTimersQuery,
  isChanging,
  isListed,
  moveTimer,
  pendingJobs,
  queryClient,
  RootNavigator,
  replacedTimers,
  routes,
  saveTimer,
  server,
  serverTimersQuery,
  type TimerMove,
  turnOf,
  updateActive,
} from '../app';
import type { Event } from '../engine/sequence';
import { disturb } from '../taps/faults';
import { connectGateway, entersLanMode } from '../taps/lan';
import type { Changes, State, Use, Wish } from './changes';
import { describeList, gone, keysOf, listOf, loaded } from './entries';
import { firstRoomOf, flag, flip, homeOf, rooms } from './house';
import { timerName, timerUses } from './timerUses';

// Timers that a gateway or a device with a clock stores and runs. No server is involved.

const NAME = 'Beam';
const lamp = () => {
  const found = getAllDeviceByRoom(rooms()).find(({ name }) => name === NAME);
  if (!found) throw new Error('The lamp is gone');
  return found;
};
let lampId = '';
const timers = () => hostTimersIn(appStore.getState().alarm, lampId);

const week = [2, 3, 4, 5, 6, 7, 8];
const repeatAt = (hour: number, minute: number) => ({
  repeat: { type: 'loop', hour, minute, week, date: new Date() },
  choice: 'on',
});

/** As the page does when the user returns to it. The first request can't be restarted, so another one follows it. */
async function reload() {
  const { queryKey } = hostTimersQuery(lampId);
  const { fetchStatus, data } = queryClient.getQueryState(queryKey) ?? {};
  await queryClient.refetchQueries({ queryKey });
  if (fetchStatus === 'fetching' && !data) await queryClient.refetchQueries({ queryKey });
}
/** ms */
const LONGEST_CHANGE = 20_000;
/** Number of changes by the user that are under way */
let running = 0;
/** As the page does it. `isEdited`: in the editor, which then returns to the page */
const onPage =
  (make: () => Promise<unknown>, isEdited = false) =>
  async () => {
    running++;
    try {
      await make();
      if (isEdited) void reload();
    } catch (error) {
      void reload();
      throw error;
    } finally {
      running--;
    }
  };

/** Who stores and runs the timers */
interface Keeper extends Pick<Changes, 'title' | 'prepare'> {
  host: 'gateway' | 'clock';
  /** Adds the lamp, and returns the device that keeps its timers. */
  build: (world: World, house: House, room: Room) => Device;
  /** Codes of its commands */
  codes: { save: number; activate: number; remove: number };
  stored: (device: Device) => StoredTimer[];
  events?: () => Event[];
}
interface StoredTimer {
  id: number;
  active?: number;
  alarm_time: string;
}

let keeper: Device;
let faults: ReturnType<typeof disturb>;

const timersOf = ({ title, host, build, codes, stored, prepare, events }: Keeper): Changes => {
  /**
   * Another phone sends a command about the first timer. It replaces the whole timer: if both phones do it at the same
   * moment, the device can only keep one.
   */
  async function byOther(code: number, change: (timer: StoredTimer) => Wish, active?: string) {
    for (let ms = 0; ms < LONGEST_CHANGE && running > 0; ms += 50)
      await new Promise((resolve) => setTimeout(resolve, 50));
    const [first] = stored(keeper);
    if (!first || !keeper.hasPower) return undefined;
    const wish = change(first);
    const frame = { [keeper.frameKey]: code, id: first.id, active: Number(active), u: 99_999 };
    faults.asOther(() => keeper.answer(frame));
    return wish;
  }
  return {
    title,
    isOnDevice: true,
    build(world) {
      keeper = build(world, homeOf(world), firstRoomOf(world));
      running = 0;
    },
    async prepare() {
      lampId = lamp().id;
      await saveTimer(lamp(), repeatAt(6, 10), host);
      await saveTimer(lamp(), repeatAt(7, 10), host);
      await prepare?.();
    },
    events() {
      const isCommand = (frame: Frame) =>
        Object.values(codes).includes(Number(frame[keeper.frameKey]));
      faults = disturb({ device: keeper }, isCommand, () => {});
      return [...(events?.() ?? []), ...faults.events];
    },
    open: () =>
      RootNavigator.navigate(routes.KEY_NAME_LIST_ALARM as never, { deviceId: lampId } as never),
    queries: () => [hostTimersQuery(lampId)],
    shown: () => describeList(timers(), timerName),
    stored: async () => describeList(stored(keeper), timerName),
    uses: timerUses({ host, lamp, timers, load: reload, repeatAt, change: onPage }),
    others: {
      async 'another phone turns the first timer on or off'() {
        const next = flip(stored(keeper)[0]?.active);
        return byOther(codes.activate, (timer) => keysOf(timerName(timer), timer.id, next), next);
      },
      'another phone deletes the first timer': async () =>
        byOther(codes.remove, (timer) => gone(timerName(timer), timer.id)),
    },
  };
};

type Timer = ReturnType<typeof timers>[number];

/** Timers by their hour, because they get new numbers when they are moved. Two at the same hour are listed together. */
function describeHours(list: readonly Pick<Timer, 'alarm_time' | 'active'>[]): State {
  const state: Record<string, string[]> = {};
  const add = (key: string, value: string) => {
    state[key] = [...(state[key] ?? []), value];
  };
  for (const { alarm_time = '', active } of list) {
    const [hour, minute] = (alarm_time.split(' ')[1] ?? '').split(':').map(Number);
    add(`minute at ${hour}`, String(minute));
    add(`active at ${hour}`, flag(active));
  }
  return Object.fromEntries(Object.entries(state).map(([key, values]) => [key, values.join()]));
}

const isAt = (hour: number) => (timer: Pick<Timer, 'alarm_time'>) =>
  `minute at ${hour}` in describeHours([timer]);

/** The user saves timers with something that only the server can do, so the app moves them there. */
function movesFrom(local: Keeper): Changes {
  const timersQuery = () => serverTimersQuery(lampId);
  const all = () =>
    allTimersOf(
      lamp(),
      appStore.getState().alarm,
      listOf(timersQuery()),
      pendingJobs<TimerMove>(moveTimer),
    );
  const usesAt = (hour: number): Record<string, Use> => {
    const shown = () => {
      const timer = all().find(isAt(hour));
      return timer?.isPending ? undefined : timer;
    };
    return {
      [`changes the timer at ${hour}`]: {
        way: 'busy',
        load: () => queryClient.refetchQueries({ queryKey: timersQuery().queryKey }),
        tap(n) {
          const known = shown();
          const minute = n % 60;
          return (
            known && {
              wish: { [`minute at ${hour}`]: String(minute) },
              act: onPage(
                () => saveTimer(lamp(), { ...repeatAt(hour, minute), known }, 'server'),
                true,
              ),
            }
          );
        },
      },
      [`turns the timer at ${hour} on or off`]: {
        way: 'direct',
        tap() {
          const timer = shown();
          const next = flip(timer?.active);
          return (
            timer && {
              wish: { [`active at ${hour}`]: next },
              act: onPage(() => activateTimer(lamp(), timer, next === '1')),
            }
          );
        },
      },
      [`deletes the timer at ${hour}`]: {
        way: 'direct',
        tap() {
          const timer = shown();
          return (
            timer && {
              wish: { [`minute at ${hour}`]: undefined, [`active at ${hour}`]: undefined },
              act: onPage(() => deleteTimers(lamp(), [timer])),
            }
          );
        },
      },
    };
  };
  return {
    ...timersOf(local),
    title: `timers that move from a ${local.host} to the server`,
    queries: () => [hostTimersQuery(lampId), timersQuery()],
    shown: () => describeHours(all()),
    stored: async () =>
      describeHours([...local.stored(keeper), ...(await loaded(timersQuery())).filter(isListed)]),
    uses: { ...usesAt(6), ...usesAt(7) },
    others: {},
  };
}

/** Gateways also list their timers under “Automation”, where users can change those that aren't being changed yet. */
function automationUsesAt(hour: number): Record<string, Use> {
  const entry = () => {
    const { id = '' } = gateway.stored(keeper).find(isAt(hour)) ?? {};
    const { listCollectionAutoLanWithGateway: lists } = appStore.getState().collection;
    const found = Object.values(lists)
      .flat()
      .find((one) => equalVal(one.id, id));
    if (!found || isChanging(turnOf(found)) || replacedTimers().includes(turnOf(found)))
      return undefined;
    return found;
  };
  return {
    [`turns the timer at ${hour} on or off under “Automation”`]: {
      way: 'direct',
      tap() {
        const known = entry();
        const next = flip(known?.active);
        return (
          known && {
            wish: { [`active at ${hour}`]: next },
            act: onPage(() => updateActive(known, next === '1'), true),
          }
        );
      },
    },
    [`deletes the timer at ${hour} under “Automation”`]: {
      way: 'direct',
      tap() {
        const known = entry();
        return (
          known && {
            wish: { [`minute at ${hour}`]: undefined, [`active at ${hour}`]: undefined },
            act: onPage(() => deleteCollection(known), true),
          }
        );
      },
    },
  };
}

const gateway: Keeper = {
  title: 'timer list of a gateway',
  host: 'gateway',
  codes: { save: 85, activate: 63, remove: 88 },
  build(world, house, room) {
    const { gateway, add } = addGateway(world, house, room, newGateway, 'Gateway');
    add(meshSwitch, room, [NAME]);
    return gateway.device;
  },
  stored: ({ state }) =>
    (state as GatewayState).automations.map(({ id, active, cond }) => ({
      id,
      active,
      alarm_time: String(cond[0]?.val),
    })),
  prepare: () => connectGateway(server.world, server.world.mesh.gateways[0] as Gateway),
  events: () => [entersLanMode()],
};

const clock: Keeper = {
  title: 'timer list of a clock switch',
  host: 'clock',
  codes: { save: 201, activate: 205, remove: 202 },
  build: (world, house, room) => world.addDevice(house, room, clockSwitch, [NAME]),
  stored: ({ state }) =>
    (state.alarms as { id: number; active: number; alarm: string }[]).map(
      ({ id, active, alarm }) => ({ id, active, alarm_time: alarm }),
    ),
};

export const gatewayTimers = timersOf(gateway);
export const clockTimers = timersOf(clock);
const ofGateway = movesFrom(gateway);
export const gatewayMoves: Changes = {
  ...ofGateway,
  async prepare() {
    await ofGateway.prepare?.();
    await getCollectionAutoLan();
  },
  uses: { ...ofGateway.uses, ...automationUsesAt(6), ...automationUsesAt(7) },
};
export const clockMoves = movesFrom(clock);

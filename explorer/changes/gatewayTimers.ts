import type { Frame } from '../../simulator/devices/device';
import type { Gateway } from '../../simulator/gateways/gateway';
import { meshSwitch, newGateway } from '../../simulator/gateways/models';
import { addGateway } from '../../simulator/houses/gateway';
import {
  activateTimer,
  appStore,
  changeTimers,
  deleteTimers,
  getAllDeviceByRoom,
  hostTimersIn,
  hostTimersQuery,
  queryClient,
  RootNavigator,
  routes,
  saveTimer,
  server,
} from '../app';
import { disturb } from '../taps/faults';
import { connectGateway, entersLanMode } from '../taps/lan';
import type { Changes, Use, Wish } from './changes';
import { describeList, entryAt, gone, keysOf } from './entries';
import { flip, homeOf, rooms } from './house';

// Timers that a gateway stores and runs for its devices. No server is involved.

const NAME = 'Beam';
const lamp = () => {
  const found = getAllDeviceByRoom(rooms()).find(({ name }) => name === NAME);
  if (!found) throw new Error('The lamp is gone');
  return found;
};
const timers = () => hostTimersIn(appStore.getState().alarm, lamp().id);
type Timer = ReturnType<typeof timers>[number];

/** Added timers have an odd minute. */
function timerName({ alarm_time = '' }: Pick<Timer, 'alarm_time'>) {
  const [hour, minute] = (alarm_time.split(' ')[1] ?? '').split(':').map(Number);
  return `${Number(minute) % 2 ? 'new ' : ''}${hour}:${minute}`;
}
const week = [2, 3, 4, 5, 6, 7, 8];
const repeatAt = (hour: number, minute: number) => ({
  repeat: { type: 'loop', hour, minute, week, date: new Date() },
  choice: 'on',
});

const reload = () => queryClient.refetchQueries({ queryKey: hostTimersQuery(lamp().id).queryKey });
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
      await changeTimers(lamp(), make);
      if (isEdited) void reload();
    } catch (error) {
      void reload();
      throw error;
    } finally {
      running--;
    }
  };

let gateway: Gateway;
let faults: ReturnType<typeof disturb>;
const SAVE = 85;
const ACTIVATE = 63;
const DELETE = 88;
const stored = () =>
  gateway.device.state.automations.map(({ id, active, cond }) => ({
    id,
    active,
    alarm_time: String(cond[0]?.val),
  }));
type StoredTimer = ReturnType<typeof stored>[number];
/**
 * Another phone sends a command about the first timer to the gateway, which replaces whole timers: if both phones do it at
 * the same moment, it can only keep one.
 */
async function byOther(command: number, change: (timer: StoredTimer) => Wish, active?: string) {
  for (let ms = 0; ms < LONGEST_CHANGE && running > 0; ms += 50)
    await new Promise((resolve) => setTimeout(resolve, 50));
  const [first] = stored();
  if (!first) return undefined;
  const frame = { gateway: command, id: first.id, active: Number(active), u: 99_999 };
  const wish = change(first);
  faults.asOther(() => gateway.device.answer(frame));
  return wish;
}

export const gatewayTimers: Changes = {
  title: 'timers of a gateway',
  isOnDevice: true,
  build(world) {
    const house = homeOf(world);
    const [room] = house.rooms;
    if (!room) return;
    const added = addGateway(world, house, room, newGateway, 'Gateway');
    added.add(meshSwitch, room, [NAME]);
    gateway = added.gateway;
    running = 0;
  },
  async prepare() {
    await saveTimer(lamp(), repeatAt(6, 10), 'gateway');
    await saveTimer(lamp(), repeatAt(7, 10), 'gateway');
    await connectGateway(server.world, gateway);
  },
  events() {
    const isCommand = ({ gateway: code }: Frame) => [SAVE, ACTIVATE, DELETE].includes(Number(code));
    faults = disturb(gateway, isCommand, () => {});
    return [entersLanMode(), ...faults.events];
  },
  open: () =>
    RootNavigator.navigate(routes.KEY_NAME_LIST_ALARM as never, { deviceId: lamp().id } as never),
  queries: () => [hostTimersQuery(lamp().id) as never],
  shown: () => describeList(timers(), timerName),
  stored: async () => describeList(stored(), timerName),
  uses: {
    'adds a timer': {
      way: 'busy',
      load: async () => {},
      tap: (n) => {
        const [hour, minute] = [n % 24, 1 + 2 * (Math.floor(n / 24) % 30)];
        return {
          wish: { [`new ${hour}:${minute}`]: '1' },
          act: onPage(() => saveTimer(lamp(), repeatAt(hour, minute), 'gateway'), true),
        };
      },
    },
    'changes a timer': {
      way: 'busy',
      load: reload,
      tap: (n) => {
        const known = entryAt(timers(), 0);
        if (!known || timerName(known).startsWith('new ')) return undefined;
        const [hour, minute] = [n % 24, 2 * (Math.floor(n / 24) % 30)];
        const draft = { ...repeatAt(hour, minute), known };
        return {
          wish: { [`name of ${known.id}`]: `${hour}:${minute}` },
          act: onPage(() => saveTimer(lamp(), draft, 'gateway'), true),
        };
      },
    },
    ...Object.fromEntries(
      (
        [
          ['the first timer', 0],
          ['the last timer', -1],
        ] as const
      ).flatMap(([title, at]) => [
        [
          `turns ${title} on or off`,
          {
            way: 'direct',
            tap: () => {
              const timer = entryAt(timers(), at);
              if (!timer) return undefined;
              const next = flip(timer.active);
              return {
                wish: keysOf(timerName(timer), timer.id, next),
                act: onPage(() => activateTimer(lamp(), timer, next === '1')),
              };
            },
          } satisfies Use,
        ],
        [
          `deletes ${title}`,
          {
            way: 'direct',
            tap: () => {
              const timer = entryAt(timers(), at);
              return (
                timer && {
                  wish: gone(timerName(timer), timer.id),
                  act: onPage(() => deleteTimers(lamp(), [timer])),
                }
              );
            },
          } satisfies Use,
        ],
      ]),
    ),
  },
  others: {
    async 'another phone turns the first timer on or off'() {
      const next = flip(stored()[0]?.active);
      return byOther(ACTIVATE, (timer) => keysOf(timerName(timer), timer.id, next), next);
    },
    'another phone deletes the first timer': async () =>
      byOther(DELETE, (timer) => gone(timerName(timer), timer.id)),
  },
};

import type { GatewayState } from '../../simulator/gateways/models';
import {
  appStore,
  type DeviceRecord,
  deleteQuickTimer,
  getDiffTimeQuickAlarm,
  isQuickTimer,
  localTimerQuery,
  saveQuickTimer,
  serverTimersQuery,
} from '../app';
import type { Changes, State, Use } from './changes';
import { listOf, loaded } from './entries';
import { ids, lamp } from './house';
import { CHANNELS, channelNamed, clock, gateway, keeperOf } from './keepers';

type Timer = Parameters<typeof getDiffTimeQuickAlarm>[0];

/** minutes between the times that users choose; a sequence takes less than half of it */
const STEP = 110;
/** When the sequence began */
let start = 0;
const describe = (name: string, timers: readonly Timer[]): State => {
  const steps = timers
    .map((timer) => getDiffTimeQuickAlarm(timer) + (Date.now() - start) / 1000)
    .map((seconds) => Math.round(seconds / 60 / STEP));
  return steps.length > 0 ? { [`quick timer of ${name}`]: steps.sort().join() } : {};
};

/** `shown`: the quick timers of a channel that the app shows */
const usesOf = (
  name: string,
  channel: () => DeviceRecord,
  shown: () => readonly Timer[],
): Record<string, Use> => ({
  [`sets the quick timer of ${name}`]: {
    way: 'busy',
    tap(n) {
      const steps = 1 + (n % 9);
      return {
        wish: { [`quick timer of ${name}`]: String(steps) },
        act: () => saveQuickTimer(channel(), steps * STEP, 'on'),
      };
    },
  },
  [`deletes the quick timer of ${name}`]: {
    way: 'busy',
    tap: () =>
      shown().length > 0
        ? {
            wish: { [`quick timer of ${name}`]: undefined },
            act: () => deleteQuickTimer(channel()),
          }
        : undefined,
  },
});

const query = () => serverTimersQuery(ids.lamp);
const ofLamp = () => listOf(query()).filter(isQuickTimer);
/** A timer that turns a lamp on once, after some minutes. There's one at most. */
export const quickTimers: Changes = {
  title: 'quick timer',
  async prepare() {
    start = Date.now();
  },
  queries: () => [query()],
  shown: () => describe('Lamp', ofLamp()),
  stored: async () => describe('Lamp', (await loaded(query())).filter(isQuickTimer)),
  uses: usesOf('Lamp', lamp, ofLamp),
  others: {},
};

/** The same for two channels whose timers another device runs. `stored`: their times, by the code of the action */
function localQuickTimers(
  title: string,
  keeper: ReturnType<typeof keeperOf>,
  stored: () => { action: number; time: string }[],
): Changes {
  const shown = (name: string) =>
    [appStore.getState().alarm.listQuickAlarm[channelNamed(name).id] ?? []].flat();
  const ofChannels = (timersOf: (name: string, at: number) => readonly Timer[]): State =>
    Object.assign({}, ...CHANNELS.map((name, at) => describe(name, timersOf(name, at))));
  return {
    title,
    ...keeper.common,
    async prepare() {
      start = Date.now();
      await keeper.common.prepare?.();
    },
    queries: () => CHANNELS.map((name) => localTimerQuery(channelNamed(name).id)),
    shown: () => ofChannels(shown),
    stored: async () =>
      ofChannels((_, at) =>
        stored()
          .filter(({ action }) => Math.ceil(action / 2) === at + 1)
          .map(({ action, time }) => ({
            id: action,
            alarm_type: '',
            alarm_time: time.slice(0, 16),
          })),
      ),
    uses: Object.assign(
      {},
      ...CHANNELS.map((name) =>
        usesOf(
          name,
          () => channelNamed(name),
          () => shown(name),
        ),
      ),
    ),
    others: {},
  };
}

const ofGateway = keeperOf(gateway);
export const gatewayQuickTimers = localQuickTimers('quick timers on a gateway', ofGateway, () =>
  ofGateway.state<GatewayState>().automations.map(({ cond, acts }) => ({
    action: acts[0]?.act ?? 0,
    time: String(cond[0]?.val),
  })),
);
const ofClock = keeperOf(clock);
export const clockQuickTimers = localQuickTimers('quick timers on a clock switch', ofClock, () =>
  ofClock
    .state<{ alarms: { action: number; alarm: string }[] }>()
    .alarms.map(({ action, alarm }) => ({ action, time: alarm })),
);

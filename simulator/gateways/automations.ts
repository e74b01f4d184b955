import { isDue } from '../clock';
import type { Device, Frame, Model } from '../devices/device';
import type { GatewayState } from './models';

/** What a gateway does by itself, without any phone or server. A timer is one whose condition is a time. */
export interface Automation {
  id: number;
  name: string;
  type: string;
  cond: { addr: number; key: string; val: string }[];
  /** what is done at which address */
  acts: { addr: number; act: number }[];
  active: number;
}
type Hub = Device<GatewayState>;

const NEW = 255;
const TIMES = ['alarm', 'alarm_quick'];
const isTimer = ({ cond }: Automation) => TIMES.includes(cond[0]?.key ?? '');

const SET = 85;
const LIST_TIMERS = 62;
const ACTIVATE = 63;
const DELETE = 88;

export const automationAnswers: Model<GatewayState>['answers'] = {
  [SET]: ({ state }, { u, gateway: _, ...told }) => {
    const { automations } = state;
    const isNew = told.id === NEW;
    const id = isNew ? Math.max(0, ...automations.map((one) => one.id)) + 1 : Number(told.id);
    const automation = { active: 1, ...told, id } as unknown as Automation;
    state.automations = [...automations.filter((one) => one.id !== id), automation];
    return { u, id, result: 1 };
  },
  // The question names the device that it is about.
  [LIST_TIMERS]: ({ state }, { u, addr }) => ({
    u,
    alarms: state.automations.filter(
      (one) => isTimer(one) && one.acts.some((step) => step.addr === addr),
    ),
  }),
  [ACTIVATE]: ({ state }, { u, id, active }) => {
    const automation = state.automations.find((one) => one.id === id);
    if (automation) automation.active = Number(active);
    return { u, id, active, result: 1 };
  },
  [DELETE]: ({ state }, { u, id }) => {
    state.automations = state.automations.filter((one) => one.id !== id);
    return { u, id, result: 1 };
  },
};

/** The first code of what doors do; lower ones belong to the channels of switches. */
const DOOR = 11;
const doorCommands: Record<number, number> = { 11: 1, 12: 2, 13: 3, 14: 4, 15: 5 };

/** The frame that has a device do what an automation wants. */
const frameOf = ({ addr, act }: Automation['acts'][number]): Frame =>
  act < DOOR
    ? { gateway: 50, device_addr: addr, action: act, action_id: 4 }
    : { gateway: 19, device_addr: addr, sdr: doorCommands[act], src: 4 };

/** Runs the timers of this minute. */
export function runTimers({ state }: Hub, now: Date, pass: (frame: Frame) => void) {
  for (const automation of state.automations.filter(isTimer)) {
    const when = automation.cond[0]?.val ?? '';
    const days: number[] = JSON.parse(/\[.*\]/.exec(when)?.[0] ?? '[]');
    if (!automation.active || !isDue(when, days, now)) continue;
    for (const step of automation.acts) pass(frameOf(step));
    if (days.length === 0)
      state.automations = state.automations.filter(({ id }) => id !== automation.id);
  }
}

import type { DeviceRecord } from '../../app/records';
import type { TextKey } from '../../app/texts/translate';
import { BLOWING_FAN, HEATER_LEVEL_1, PERSON_ITEMS_RADA_WC } from './outputs';

/** What a bathroom controller does in one season while somebody is there. */
export interface PresentActions {
  /** only then: 1 or 0, whole °C, and a `Comparison` */
  temper?: [isOn: number, degrees: number, comparison: number];
  /** a code for each of the outputs below */
  rd_action?: number[];
}
/** What it does when the last one has left. */
export interface AbsentActions {
  rd_action?: number[];
  /** seconds for which each output stays on */
  action_delay?: number[];
}
/** Of one season. */
export interface PersonActions {
  present: Required<PresentActions>;
  absent: Required<AbsentActions>;
}
export type Presence = keyof PersonActions;

export const WINTER = 0;
export const SUMMER = 1;

/** Here the heater is one output with two levels. */
export const PERSON_ITEMS_RADAR_LINK_WITH_RADA_WC: readonly { text: TextKey; icon: string }[] = [
  ...PERSON_ITEMS_RADA_WC.slice(0, HEATER_LEVEL_1),
  { text: 'radaWC.heaterLevel', icon: 'radiator' },
];
export const HEATER = 3;

export const KEEP = 0;
export const ON = 1;
export const OFF = 2;
/** the second level of the heater */
export const HIGH = 4;

const codeOf = (output: number, state: number) => output * 3 + state;
export const stateIn = (actions: readonly number[], output: number) =>
  (actions[output] ?? codeOf(output, KEEP)) - codeOf(output, 0);
export const isOn = (state: number) => state === ON || state === HIGH;

export const DEFAULT_RADA_WC_ACTIONS: readonly number[] = [0, 3, 6, 9];
const DEFAULT_DELAY = 30;

/** What the controller has told of a season; each output stays as it is where it has told nothing. */
export function personActionsOf(device: DeviceRecord, season: number): PersonActions {
  const { temper, rd_action: present } = device.personActionIn?.[season] ?? {};
  const { action_delay, rd_action: absent } = device.personActionOut?.[season] ?? {};
  return {
    present: {
      temper: temper ?? [0, 25, 1],
      rd_action: [...(present ?? DEFAULT_RADA_WC_ACTIONS)],
    },
    absent: {
      rd_action: [...(absent ?? DEFAULT_RADA_WC_ACTIONS)],
      action_delay: PERSON_ITEMS_RADAR_LINK_WITH_RADA_WC.map(
        (_, output) => action_delay?.[output] ?? DEFAULT_DELAY,
      ),
    },
  };
}

/** Lets an output do something else. The heater takes the fan along that blows its heat away. */
export function withState(
  table: PersonActions,
  presence: Presence,
  output: number,
  state: number,
): PersonActions {
  const rd_action = [...table[presence].rd_action];
  const put = (one: number, its: number) => {
    rd_action[one] = codeOf(one, its);
  };
  put(output, state);
  if (output === HEATER && state !== KEEP) put(BLOWING_FAN, isOn(state) ? ON : OFF);
  if (output === BLOWING_FAN && state === OFF) put(HEATER, OFF);
  const changed = { ...table, [presence]: { ...table[presence], rd_action } };
  return presence === 'absent' && !isOn(state)
    ? withDelay(changed, output, DEFAULT_DELAY)
    : changed;
}

export const withDelay = (
  table: PersonActions,
  output: number,
  seconds: number,
): PersonActions => ({
  ...table,
  absent: {
    ...table.absent,
    action_delay: table.absent.action_delay.map((known, one) => (one === output ? seconds : known)),
  },
});

export const isSameTable = (one: PersonActions, other: PersonActions) =>
  JSON.stringify(one) === JSON.stringify(other);

import { COLLECTION_AVAILABLE } from '../app/constants/picker';
import { parseJson, readForeign } from '../app/helpers/json';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import type { ActionChoice } from '../device/family/actions';
import { scenesOf } from '../device/family/family';
import { MqttControlNew } from '../device/reach/send';
import { getDeviceById } from '../device/records/lookup';
import { COMBINED_COMMAND, hasSealedSteps, isCombinable } from './gatewayCommands';
import {
  type CollectionAction,
  type CollectionCondition,
  type CollectionRecord,
  type Condition,
  type DeviceStep,
  deviceIdOf,
  isDelay,
  isScene,
  NO_DEVICE,
  newKey,
  type Step,
  type WindowCondition,
} from './records';

// Reads the steps and conditions that the server stores as the entries of an editor. `steps.ts` and `conditions.ts` in
// `automation-editor/` do the reverse.

/** The chosen action of a step; empty if its command can't be read. */
function choiceIn(
  device: DeviceRecord,
  { action, type, name, action_name }: CollectionAction,
  isSealed: boolean,
): Pick<DeviceStep, 'select' | 'stored'> {
  const text = String(action);
  const command = isSealed ? MqttControlNew.decryptAesB64Cmd(device, text) : text;
  const choice = readForeign(() => ({
    select: scenesOf(device).actions?.read(device, JSON.parse(command)),
    stored: {
      command,
      name: action_name || name || '',
      // The editor combines steps again when it saves them.
      type: isCombinable(type) ? undefined : type,
    },
  }));
  return choice ?? {};
}

/** The steps of a scene or automation for an editor. */
export function getListAction(collection: CollectionRecord): Step[] {
  const isSealed = hasSealedSteps(collection);
  return (collection.actions ?? []).flatMap((stored): Step | [] => {
    const { id, type, action, name = '', device_id } = stored;
    const key = newKey();
    if (isDelay(stored)) return { key, seconds: Number(action), id_action: id };
    if (equalVal(type, COMBINED_COMMAND)) return [];
    // The other steps without a device are notifications, which aren't in the list.
    if (equalVal(device_id, NO_DEVICE))
      return type === COLLECTION_AVAILABLE ? { key, scene: { id: action, name } } : [];
    const device = getDeviceById(deviceIdOf(stored));
    if (!device) return { key, isLost: true };
    // Only scenes keep the ids of their steps.
    const id_action = isScene(collection) ? id : undefined;
    return { key, device: { ...device }, ...choiceIn(device, stored, isSealed), id_action };
  });
}

/** Undefined if the state is unknown to this app or damaged. */
function stateIn(
  device: DeviceRecord,
  stored: readonly CollectionCondition[],
): ActionChoice | undefined {
  const { conditions } = scenesOf(device);
  return readForeign(() => {
    const state = conditions?.read(device, stored);
    return state !== undefined && conditions?.textOf(device, state) ? state : undefined;
  });
}

/** What the server stores for one condition of an editor */
type Stored = [CollectionCondition, ...CollectionCondition[]];

const climate = ['humi', 'temp'];
/** Limits for humidity and temperature form one condition, but the server stores them one after the other. */
const isOtherLimit = ([first, second]: Stored, next: CollectionCondition) =>
  !second &&
  first.device_id === next.device_id &&
  first.key_cdt !== next.key_cdt &&
  [first, next].every(({ key_cdt }) => climate.includes(key_cdt));

function conditionOf(stored: Stored): Condition {
  const [{ device_id, key_cdt, compare, value }] = stored;
  const key = newKey();
  const window = key_cdt === 'time_run' && parseJson<WindowCondition['window']>(value);
  if (window) return { key, stored, window };
  const days = key_cdt === 'alarm_loop' && parseJson<number[]>(compare);
  if (days) return { key, stored, time: String(value), days };
  const device = getDeviceById(device_id);
  return device
    ? { key, stored, device: { ...device }, select: stateIn(device, stored) }
    : { key, isLost: true };
}

/** The conditions of an automation for an editor. */
export function getListCondition({ condition = [] }: CollectionRecord): Condition[] {
  const groups: Stored[] = [];
  for (const stored of condition) {
    const last = groups.at(-1);
    if (last && isOtherLimit(last, stored)) last.push(stored);
    else groups.push([stored]);
  }
  return groups.map(conditionOf);
}

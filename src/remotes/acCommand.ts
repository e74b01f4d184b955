import { KEY_ACTION_USER } from '../app/constants/actions';
import { ROOT_TYPE_IR_CHILD_V2 } from '../app/constants/kinds';
import { POWER_OFF, POWER_ON } from '../app/constants/remotes';
import { parseJson } from '../app/helpers/json';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { getRootType } from '../device/frames/frameKey';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import type { AcState } from './records';

/** What the library or the original remote has provided under this name: options, limits, codes */
export const keyOf = ({ remote }: DeviceRecord, name: string | number): string | undefined =>
  remote?.findLast(({ key_name }) => equalVal(key_name, name))?.key_value;

/** True if the remote has its own codes. Otherwise, the hub knows the codes. */
const checkTypeControlAC = (device: DeviceRecord): boolean =>
  device.root_type === ROOT_TYPE_IR_CHILD_V2 &&
  [POWER_OFF, POWER_ON].some((power) => keyOf(device, power) !== undefined);

type CodeTable = { [code: string]: CodeTable | string };

/** The learned code for a state; undefined if it was not learned. */
function learnedCode(device: DeviceRecord, state: AcState): string | undefined {
  if (state.power === POWER_OFF) return keyOf(device, POWER_OFF);
  const swings = (['swingv', 'swingh'] as const).filter((name) => keyOf(device, name));
  let found = parseJson<CodeTable | null>(keyOf(device, POWER_ON))?.[state.mode];
  for (const name of ['fan', ...swings, 'temp'] as const) {
    if (typeof found !== 'object') return;
    const [first, ...others] = Object.values(found);
    // In some modes, the air conditioner controls the fan speed, and in some, there is no temperature.
    const isForAll = name === 'fan' || others.length === 0;
    found = found[String(state[name])] ?? (isForAll ? first : undefined);
  }
  return typeof found === 'string' ? found : undefined;
}

/** `device`: the remote, or the hub while a brand is being tested */
const fieldsOf = (device: DeviceRecord, brand: Numeric, state: AcState, source = KEY_ACTION_USER) =>
  [
    ...([getRootType(device), brand, state.power, state.temp, state.mode, state.fan] as const),
    ...([source, state.swingv, state.swingh] as const),
  ] as const;

/** Command for a complete state of a brand whose codes the hub knows */
export const libraryCommand = (...state: Parameters<typeof fieldsOf>): string =>
  MQTTCommand.cmd_control_AC(...fieldsOf(...state));

/** Command for a complete state. Undefined if the remote has not learned it. */
export function acCommand(
  device: DeviceRecord,
  state: AcState,
  source?: number,
): string | undefined {
  const brand = device.brand?.id ?? 0;
  if (!checkTypeControlAC(device)) return libraryCommand(device, brand, state, source);
  const code = learnedCode(device, state);
  return code && MQTTCommand.cmd_control_AC_new(...fieldsOf(device, brand, state, source), code);
}

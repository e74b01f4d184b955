import { KEY_ACTION_USER } from '../app/constants/actions';
import {
  ROOT_TYPE_IR_CHILD,
  ROOT_TYPE_IR_CHILD_V2,
  ROOT_TYPE_IR_WIFI,
} from '../app/constants/kinds';
import { POWER_OFF, POWER_ON } from '../app/constants/remotes';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { houseNow } from '../app/time';
import { updateValueStateAcDevice } from '../device/acState';
import type { Frame } from '../device/family';
import { getRootType } from '../device/frameKey';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { getDeviceById } from '../device/lookup';
import { updateDevice } from '../device/slices/room';
import { allowedSpan, into, type Span, textOfSpan, whyNotNow } from './allowed';
import { parse } from './parse';
import type { AcAbilities, AcBrandEntry, AcChoice, AcOption, AcState } from './records';
import { tellHub } from './tellHub';

export const AC_CHOICES: readonly AcChoice[] = ['mode', 'fan', 'swingv', 'swingh'];

/** °C, until somebody has chosen */
const USUAL = 25;

const keyOf = (device: DeviceRecord, name: string): string | undefined =>
  device.remote?.findLast(({ key_name }) => equalVal(key_name, name))?.key_value;

/** Limits of a remote that names none. */
const LOWEST = 16;
const HIGHEST = 30;
const degrees = (value: unknown, otherwise: number) =>
  Number.parseInt(String(value), 10) || otherwise;

export const abilitiesOfBrand = (brand: AcBrandEntry): AcAbilities => ({
  mode: brand.mode,
  fan: brand.fan,
  swingv: brand.swingv,
  swingh: brand.swingh,
  tempMin: degrees(brand.temp_min, LOWEST),
  tempMax: degrees(brand.temp_max, HIGHEST),
});

export function abilitiesOf(device: DeviceRecord): AcAbilities {
  const options = (name: AcChoice) => parse<AcOption[]>(keyOf(device, name));
  return {
    mode: options('mode') ?? [],
    fan: options('fan') ?? [],
    swingv: options('swingv'),
    swingh: options('swingh'),
    tempMin: degrees(keyOf(device, 'temp_min'), LOWEST),
    tempMax: degrees(keyOf(device, 'temp_max'), HIGHEST),
  };
}

/** What an air-conditioner starts with: cooling, and all else as it sees fit. */
export function startingState(abilities: AcAbilities): AcState {
  const choose = (choice: AcChoice, wanted: string) => {
    const options = abilities[choice];
    const option = options?.findLast(({ name }) => name === wanted) ?? options?.[0];
    return option && Number(option.code);
  };
  return {
    power: POWER_OFF,
    temp: Math.min(Math.max(USUAL, abilities.tempMin), abilities.tempMax),
    mode: choose('mode', 'cool') ?? 0,
    fan: choose('fan', 'auto') ?? 0,
    swingv: choose('swingv', 'auto'),
    swingh: choose('swingh', 'auto'),
  };
}

/** What was sent or reported last; undefined for one that was never used. */
export function getPropertiesAC({ value, AC }: DeviceRecord): Partial<AcState> | undefined {
  const stored = typeof value === 'string' ? parse<Partial<AcState>>(value) : value;
  return typeof stored === 'object' ? stored : (AC as Partial<AcState> | undefined);
}

/** The whole state, with what is not known as it starts. */
export function stateOf(device: DeviceRecord): AcState {
  const state = startingState(abilitiesOf(device));
  const known = getPropertiesAC(device);
  for (const member of ['power', 'temp', ...AC_CHOICES] as const) {
    const value = Number(known?.[member] ?? -1);
    if (value >= 0) state[member] = value;
  }
  if (!state.temp) state.temp = USUAL;
  return state;
}

/** True for a remote that brings its codes itself; of all others the hub knows them. */
const checkTypeControlAC = (device: DeviceRecord): boolean =>
  device.root_type === ROOT_TYPE_IR_CHILD_V2 &&
  [POWER_OFF, POWER_ON].some((power) => keyOf(device, String(power)) !== undefined);

type CodeTable = { [code: string]: CodeTable | string };

/** The learned code of a setting; undefined when the table lacks it. */
function learnedCode(device: DeviceRecord, state: AcState): string | undefined {
  if (state.power === POWER_OFF) return keyOf(device, String(POWER_OFF));
  const hasSwing = (name: AcChoice) => keyOf(device, name) !== undefined;
  let level: CodeTable | string | undefined = parse<CodeTable>(keyOf(device, String(POWER_ON)));
  const modes = typeof level === 'object' ? level[state.mode] : undefined;
  if (typeof modes !== 'object') return;
  // In some modes an air-conditioner chooses the fan speed itself: then there is only one.
  level = modes[state.fan] ?? Object.values(modes)[0];
  const path = [
    ...(hasSwing('swingv') ? [state.swingv] : []),
    ...(hasSwing('swingh') ? [state.swingh] : []),
    state.temp,
  ];
  for (const code of path) {
    if (typeof level !== 'object') return;
    // One code alone stands for whatever is set there: who only blows air, for example, has no temperature.
    const [only, ...others]: (CodeTable | string)[] = Object.values(level);
    level = level[String(code)] ?? (others.length === 0 ? only : undefined);
  }
  return typeof level === 'string' ? level : undefined;
}

/**
 * The command that brings an air-conditioner into a state. `device` is its remote, or the hub while a brand is
 * tried out. Undefined when the remote has not learned this setting.
 */
export function acCommand(
  device: DeviceRecord,
  brand: Numeric,
  state: AcState,
  source = KEY_ACTION_USER,
): string | undefined {
  const { power, temp, mode, fan, swingv, swingh } = state;
  const key = getRootType(device);
  if (!checkTypeControlAC(device))
    return MQTTCommand.cmd_control_AC(
      ...([key, brand, power, temp, mode, fan, source, swingv, swingh] as const),
    );
  const code = learnedCode(device, state);
  if (code === undefined) return;
  return MQTTCommand.cmd_control_AC_new(
    ...([key, brand, power, temp, mode, fan, source, swingv, swingh, code] as const),
  );
}

/** First-generation hubs forget; the server remembers for them. */
const isNeedSaveDataAC = ({ root_type: kind }: DeviceRecord): boolean =>
  kind === ROOT_TYPE_IR_WIFI || kind === ROOT_TYPE_IR_CHILD;

/** Keeps a state in the record, for its tile and for the next command. */
export function keepState(device: DeviceRecord, state: Partial<AcState>) {
  const known = { ...getPropertiesAC(device), ...state };
  device.AC = known;
  device.value = JSON.stringify(known);
  device.value_state = equalVal(known.power, POWER_ON) ? 'on' : 'off';
  appStore.dispatch(updateDevice(device));
}

const COLDEST = 15;
const HOTTEST = 32;
/** Whether a report tells the state of an air-conditioner. */
export const isOfAir = ({ temp }: Frame) => Number(temp) >= COLDEST && Number(temp) < HOTTEST + 1;

/** The state in a report; a swing of less than 0 is none. What it does not name stays as it is. */
export const reported = (frame: Frame): Partial<AcState> =>
  Object.fromEntries(
    (['power', 'temp', ...AC_CHOICES] as const)
      .map((member) => [member, Number(frame[member] ?? -1)] as const)
      .filter(([, value]) => value >= 0),
  );

/** by the reply topic of its hub: the remote that this phone has used last */
const lastCommanded = new Map<string, Id>();

/** Two air-conditioners of one brand answer in the same words: who was asked last is meant. */
export const isLastCommanded = ({ id, topicpub }: DeviceRecord) =>
  equalVal(lastCommanded.get(topicpub) ?? '', id);

/** What it may be set to now; by a timer or a scene, whenever that comes. */
export function spanOf(device: DeviceRecord, isLater = false): Span {
  const { tempMin: min, tempMax: max } = abilitiesOf(device);
  return allowedSpan(device, { min, max }, isLater ? undefined : houseNow());
}

/** Why an air-conditioner may not be brought into a state now, in words. It may always be switched off. */
export function whyNot(device: DeviceRecord, { power, temp }: AcState): string | undefined {
  if (!equalVal(power, POWER_ON)) return;
  const span = spanOf(device);
  return whyNotNow(device) ?? (into(span, temp) === temp ? undefined : textOfSpan(span));
}

/** `told`: the person has heard already why not. */
export type AcResult = 'sent' | 'notSent' | 'notLearned' | 'told';

/**
 * Has the air-conditioner of a remote brought into a state, and keeps that once its hub has heard it. `onOver` is told
 * of that, and of a hub that refuses or says nothing, which the person has heard.
 */
export function setAcState(id: Id, state: AcState, onOver?: (isHeard: boolean) => void): AcResult {
  const device = getDeviceById(id);
  if (!device) return 'notSent';
  const reason = whyNot(device, state);
  if (reason) {
    flashMessageShowWarning(reason);
    return 'told';
  }
  const command = acCommand(device, device.brand?.id ?? 0, state);
  if (!command) return 'notLearned';
  const isSent = tellHub(device, command, (answer) => {
    const now = getDeviceById(id);
    // Its hub knows better what has become of it.
    if (answer && now) keepSent(now, { ...state, ...(isOfAir(answer) && reported(answer)) });
    onOver?.(!!answer);
  });
  if (isSent) lastCommanded.set(device.topicpub, device.id);
  return isSent ? 'sent' : 'notSent';
}

/** Keeps what an air-conditioner was told, also on the server where the hub forgets it. */
export function keepSent(device: DeviceRecord, state: AcState) {
  keepState(device, state);
  if (isNeedSaveDataAC(device)) updateValueStateAcDevice(device.id, state);
}

/** Switches an air-conditioner on or off, with the setting that it had, or the nearest that is allowed. */
export function powerAC(
  device: DeviceRecord,
  power: number,
  onOver?: (isHeard: boolean) => void,
): AcResult {
  const known = stateOf(device);
  return setAcState(device.id, { ...known, power, temp: into(spanOf(device), known.temp) }, onOver);
}

import type { DeviceRecord } from '../app/records';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { LanCmd } from '../device/frames/LanCmd';
import { addressOf, getGateWayOfDeviceChild, isDeviceLanChild } from '../device/lan/gateway';
import { scenesOf } from '../device/scenes';
import { selectOfCode } from './gateways';
import type { Condition, DeviceCondition, DeviceStep, Step } from './records';

/** A gateway takes no more devices in one automation. */
const MOST_DEVICES = 25;
/** characters of its name in base64 */
const LONGEST_NAME = 59;

const isOfDevice = (entry: Step | Condition): entry is DeviceStep | DeviceCondition =>
  'device' in entry;

/** Sensors that the gateway does not hear itself. */
const isUnheard = (device: DeviceRecord) =>
  FunctionCustom.isThsSensor(device.root_type) || !!extraOf(device).noHS;

const codeOf = ({ device, select }: DeviceStep) => scenesOf(device).actions?.code?.(device, select);

/**
 * The gateway that could keep an automation: all of its devices stand behind it, and it knows what they shall do.
 * None for what only the server can run: pauses, scenes, times, devices elsewhere.
 */
export function gatewayFor(steps: readonly Step[], conditions: readonly Condition[]) {
  const entries = [...steps, ...conditions];
  if (!steps.length || !entries.every(isOfDevice)) return;
  const devices = entries.filter(isOfDevice).map(({ device }) => device);
  if (!devices.every(({ root_type }) => isDeviceLanChild(root_type)) || devices.some(isUnheard))
    return;
  if (steps.some((step) => codeOf(step as DeviceStep) === undefined)) return;
  const addresses = devices.map((device) => addressOf(device));
  const [first] = devices;
  const isTogether = devices.every(({ topicsub }) => topicsub === first?.topicsub);
  if (!first || !isTogether || new Set(addresses).size > MOST_DEVICES) return;
  return getGateWayOfDeviceChild(first) ?? undefined;
}

/** Do any of the devices work without the internet, which the server needs? */
export const hasGatewayDevices = (steps: readonly Step[], conditions: readonly Condition[]) =>
  [...steps, ...conditions]
    .filter(isOfDevice)
    .some(
      ({ device: { root_type: kind } }) =>
        isDeviceLanChild(kind) || FunctionCustom.isTypeDriverLed(kind),
    );

/** A gateway hears one press at a time: two scene buttons are never pressed at once. */
export const hasTwoButtons = (conditions: readonly Condition[]) =>
  conditions.filter((one) => 'device' in one && FunctionCustom.isTypeZel(one.device.root_type))
    .length > 1;

export const isNameTooLong = (name: string) =>
  Math.ceil(new TextEncoder().encode(name).length / 3) * 4 > LONGEST_NAME;

interface GatewayForm {
  name: string;
  /** all conditions must hold, or one of them */
  isAnd: boolean;
  steps: readonly Step[];
  conditions: readonly Condition[];
  /** none for a new one */
  id?: string | number;
  active: string | number;
}

/** The frame with which a gateway keeps an automation. */
export function frameForGateway({ name, isAnd, steps, conditions, id, active }: GatewayForm) {
  const acting = steps.filter(isOfDevice).map((step) => ({
    ...step.device,
    select: selectOfCode(codeOf(step as DeviceStep) ?? 0),
  }));
  const watched = conditions
    .filter(isOfDevice)
    .map(({ device, select }) => ({ ...device, select }));
  const join = isAnd ? LanCmd.TYPE_AND : LanCmd.TYPE_OR;
  const { KEY_COLLECTION_SWITCH } = LanCmd;
  return LanCmd.cmdCollectionLAN(
    ...([name, acting, watched, KEY_COLLECTION_SWITCH, join, id, '', '', [], active] as const),
  );
}

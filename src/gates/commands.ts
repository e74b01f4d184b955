import { KEY_NAME_GATE, KEY_NAME_GATE_ZOV, KEY_NAME_PASSWORD_DOOR } from '../app/constants/routes';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { steer } from '../device/control';
import { FunctionCustom } from '../device/FunctionCustom';
import type { ControlMode } from '../device/family';
import { mayControl } from '../device/rights';
import { GateCmd } from './GateCmd';
import { GateZovCmd } from './GateZovCmd';

/** Gates whose controller keeps its settings in registers; all others have buttons. */
const isRouterGate = ({ root_type }: DeviceRecord) =>
  FunctionCustom.isTypeGateZov(root_type) || FunctionCustom.isTypeGateZovWifi(root_type);

/** Sends a command by whatever road reaches the gate; one that stays silent is shown as offline. */
function tellGate(gate: DeviceRecord, command: string): boolean {
  const isSent = steer(gate, command);
  if (!isSent) flashMessageShowWarning(translate('deviceOffLine'));
  return isSent;
}

/** `src` of what a person has asked for */
const KEY_GATEZOV_ACTION_USER = 1;

/** Gives a router gate one of its commands, by the address that it has there. */
export const controlRouter = (gate: DeviceRecord, address: number) =>
  tellGate(gate, GateZovCmd.getCmdGetInfoButton(gate, address, 1, KEY_GATEZOV_ACTION_USER));

/** Presses a button of a gate, from 1. */
export function pressButton(gate: DeviceRecord, number: number) {
  const button = GateCmd.getCollectionControlBtn(gate, number);
  if (button) tellGate(gate, button.cmd);
}

/** Moves a gate when this person may do so now. */
export function moveGate(gate: DeviceRecord, move: (gate: DeviceRecord) => void) {
  if (!mayControl(gate)) return;
  vibrateOnCommand();
  move(gate);
}

const { CODE_ADDRESS_OPEN_ALL, CODE_ADDRESS_STOP_ALL, CODE_ADDRESS_CLOSE_ALL } = GateZovCmd;
/** What opens, stops and closes a gate: the address of a router gate, and the button of all others. */
const modes = {
  mode1: { address: CODE_ADDRESS_OPEN_ALL, button: 1 },
  mode2: { address: CODE_ADDRESS_STOP_ALL, button: 2 },
  mode3: { address: CODE_ADDRESS_CLOSE_ALL, button: 3 },
};

export function controlGate(gate: DeviceRecord, mode: ControlMode) {
  if (!mode) return;
  const { address, button } = modes[mode];
  if (isRouterGate(gate)) controlRouter(gate, address);
  else pressButton(gate, button);
}

/** Whether this person has protected the gate. */
export const hasPassword = ({ pass }: DeviceRecord) => !!pass && !equalVal(pass, 0);

/** A gate with a password asks for it first. */
export function getKeyNameNavigationGate(gate: DeviceRecord) {
  if (hasPassword(gate)) return KEY_NAME_PASSWORD_DOOR;
  return isRouterGate(gate) ? KEY_NAME_GATE_ZOV : KEY_NAME_GATE;
}

import { KEY_PERMISSION_SETTING_BASIC } from '../../app/constants/roles';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { vibrateOnCommand } from '../../app/touchFeedback';
import { steer } from '../../device/control';
import { BlindCmd } from '../../device/frames/BlindCmd';
import { MQTTControl } from '../../device/mqtt/send';
import { checkAllowByPermission } from '../../device/rights';
import { tellSetting } from '../../device/settings';
import { isSupportReverse } from './blind';

/** Sends a command; a blind that stays silent is shown as offline, and the person is told. */
function tellBlind(device: DeviceRecord, command: string) {
  if (!steer(device, command, { send: MQTTControl.send }))
    flashMessageShowWarning(translate('deviceOffLine'));
}

/** May this person move the blind? Says so when he may not. */
export const mayMove = (device: DeviceRecord) =>
  checkAllowByPermission(device, KEY_PERMISSION_SETTING_BASIC, true);

function move(device: DeviceRecord, code: number, percent?: number) {
  vibrateOnCommand();
  const { VAL_CONTROL_SRC_USER } = BlindCmd;
  tellBlind(device, BlindCmd.getCmdControl(code, percent, VAL_CONTROL_SRC_USER, device.root_type));
}

export function openBlind(device: DeviceRecord) {
  const { CODE_CONTROL, CODE_CONTROL_OPEN, VAL_CONTROL_PCN_OPEN } = BlindCmd;
  if (mayMove(device))
    move(device, isSupportReverse(device) ? CODE_CONTROL_OPEN : CODE_CONTROL, VAL_CONTROL_PCN_OPEN);
}

export function closeBlind(device: DeviceRecord) {
  const { CODE_CONTROL, CODE_CONTROL_CLOSE, VAL_CONTROL_PCN_CLOSE } = BlindCmd;
  if (mayMove(device))
    move(
      device,
      isSupportReverse(device) ? CODE_CONTROL_CLOSE : CODE_CONTROL,
      VAL_CONTROL_PCN_CLOSE,
    );
}

export function stopBlind(device: DeviceRecord) {
  if (mayMove(device)) move(device, BlindCmd.CODE_STOP);
}

/** Drives a blind to a position, in percent open. False when this person may not. */
export function moveBlind(device: DeviceRecord, percent: number): boolean {
  const isAllowed = mayMove(device);
  if (isAllowed) move(device, BlindCmd.CODE_CONTROL, percent);
  return isAllowed;
}

/** The steps in which a curtain learns how long its rail is. */
const steps = [
  BlindCmd.CODE_CONTROL_OPEN,
  BlindCmd.CODE_SETTING_BLIND_PERCENT_CLOSE,
  BlindCmd.CODE_SETTING_BLIND_PERCENT_OPEN,
  BlindCmd.CODE_SETTING_BLIND_PERCENT_STOP,
];
export const STEP_COUNT = steps.length;

/** Has a curtain do one of the steps, from 1. False when it refuses or stays silent; the person has been told. */
export function measureStep(device: DeviceRecord, step: number): Promise<boolean> {
  const own = steps[step - 1] ?? BlindCmd.CODE_STOP;
  // Older firmware is told a position.
  const code = step === 1 && !isSupportReverse(device) ? BlindCmd.CODE_CONTROL : own;
  const { VAL_CONTROL_SRC_USER, VAL_CONTROL_PCN_OPEN } = BlindCmd;
  const percent = step === 1 ? VAL_CONTROL_PCN_OPEN : undefined;
  vibrateOnCommand();
  return tellSetting(
    device,
    BlindCmd.getCmdControl(code, percent, VAL_CONTROL_SRC_USER, device.root_type),
    // One that moves tells where it is before it says that it is there.
    { right: mayMove, answers: [code, BlindCmd.CODE_RUNNING], isAnswer: () => true },
  );
}

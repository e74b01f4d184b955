import { flashMessageShowError } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { hasRefused, type Question, tryToAsk } from './ask';
import { familyOf } from './family';
import { LanCmd, SourceActionDeviceLan } from './frames/LanCmd';
import { SwitchCmdNew } from './frames/SwitchCmdNew';
import { controlDeviceLan } from './lan/connection';
import { isDeviceSwitchLan } from './lan/gateway';
import { sendCommand } from './mqtt/send';

/**
 * Tells a device to go on or off, and the person when it refuses. Of its silence hears who watches for it: see
 * `watchSilence`. False when no road leads there.
 */
export function tellToTurn(
  device: DeviceRecord,
  command: string,
  send?: Question['send'],
): boolean {
  const { isSent, answer } = tryToAsk({ device, command, send });
  answer.then(
    (reply) => {
      if (hasRefused(reply))
        flashMessageShowError(translate('deviceRefused', { nameDevice: device.name }));
    },
    () => {},
  );
  return isSent;
}

/** Switches one channel on or off, over whatever road reaches its device. False when there is none. */
export function turnDevice(device: DeviceRecord, isOn: boolean): boolean {
  const turn = familyOf(device.root_type)?.turn;
  if (turn) {
    turn(device, isOn);
    return true;
  }
  const action = SwitchCmdNew.getCodeActionTurn(device, isOn);
  if (isDeviceSwitchLan(device.root_type)) {
    const command = LanCmd.cmdControl(device, SourceActionDeviceLan.USER, action);
    return tellToTurn(device, command, controlDeviceLan);
  }
  return tellToTurn(device, SwitchCmdNew.getCmdTurnOnOffWithAction(device, action), sendCommand);
}

import type { DeviceRecord } from '../app/records';
import { familyOf } from './family';
import { LanCmd, SourceActionDeviceLan } from './frames/LanCmd';
import { SwitchCmdNew } from './frames/SwitchCmdNew';
import { controlDeviceLan } from './lan/connection';
import { isDeviceSwitchLan } from './lan/gateway';
import { sendCommand } from './mqtt/send';

/** Switches one channel on or off, over whatever road reaches its device. */
export function turnDevice(device: DeviceRecord, isOn: boolean) {
  const turn = familyOf(device.root_type)?.turn;
  if (turn) return turn(device, isOn);
  const action = SwitchCmdNew.getCodeActionTurn(device, isOn);
  if (isDeviceSwitchLan(device.root_type))
    controlDeviceLan(device, LanCmd.cmdControl(device, SourceActionDeviceLan.USER, action));
  else sendCommand(device, SwitchCmdNew.getCmdTurnOnOffWithAction(device, action));
}

import type { DeviceRecord, Numeric } from '../../app/records';
import { getRootType } from '../../device/frames/frameKey';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { addressOf } from '../../device/kinds/gateway';
import type { LinkedButton } from './linkedButtons';

const ALL_VALUES = 0;

/**
 * The command that unlinks a scene button from channels of a device. For devices behind a gateway, `channels` is
 * ignored and the command only unlinks the channel `device`.
 */
export function unlinkCommand(
  device: DeviceRecord,
  button: LinkedButton,
  channels: readonly Numeric[] = [device.index_in_root],
): string {
  if (FunctionCustom.isDeviceMeshSupportLinkZel(device.root_type))
    return LanCmd.getCmdDeleteLinkZelR6(
      device,
      addressOf(button as DeviceRecord) ?? Number(button.root_id),
    );
  return SwitchCmdNew.delLinkDeviceZelR6Offline(
    getRootType(device),
    button.isUnknown ? button.root_id : FunctionCustom.getMacAddressByRootID(button.root_id),
    ALL_VALUES,
    channels.map(Number),
  );
}

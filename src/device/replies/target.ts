import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import type { Frame } from '../family/messages';
import { GatewayCodes } from '../frames/GatewayCodes';
import { FunctionCustom } from '../kinds/FunctionCustom';
import { addressOf, isDeviceLan } from '../kinds/gateway';
import { kindOf } from '../kinds/kinds';

const setupCodes: readonly unknown[] = [
  GatewayCodes.INFO_CONFIG_CHILD_GATEWAY_DEVICE,
  GatewayCodes.SEND_INFO_CONFIG_CHILD_GATEWAY_DEVICE,
  GatewayCodes.INFO_CONFIG_CHILD_GATEWAY_DEVICE_NEW,
  GatewayCodes.KEY_CONFIG_SENSOR_WITHOUT_HS,
];
/** Whether a frame is about a device that is being set up and has no record yet. */
export const isSetupFrame = (frame: Frame) => setupCodes.includes(frame.gateway);

/**
 * The record that a frame is about; undefined if the device isn't in the house. Frames of devices behind a gateway
 * contain their address; all others are about the gateway or hub itself.
 */
export function targetOfFrame(
  devices: readonly DeviceRecord[],
  frame: Frame,
): DeviceRecord | undefined {
  const [first] = devices;
  if (!isDeviceLan(first?.root_type))
    return devices.find(({ root_type }) => kindOf(root_type)?.repliesForChildren) ?? first;
  const gateway = devices.find(({ root_type }) => FunctionCustom.isGateway(root_type));
  if (frame.device_addr === undefined || isSetupFrame(frame)) return gateway ?? first;
  return devices.find((device) => equalVal(addressOf(device), frame.device_addr));
}

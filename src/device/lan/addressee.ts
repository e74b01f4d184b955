import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { FunctionCustom } from '../FunctionCustom';
import type { Frame } from '../family';
import { kindOf } from '../kinds';
import { GatewayCodes } from './codes';
import { addressOf, isDeviceLan } from './gateway';

const setupCodes: readonly unknown[] = [
  GatewayCodes.INFO_CONFIG_CHILD_GATEWAY_DEVICE,
  GatewayCodes.SEND_INFO_CONFIG_CHILD_GATEWAY_DEVICE,
  GatewayCodes.INFO_CONFIG_CHILD_GATEWAY_DEVICE_NEW,
  GatewayCodes.KEY_CONFIG_SENSOR_WITHOUT_HS,
];
/** Whether a frame is about a device that is just joining and has no record yet. */
export const isSetupFrame = (frame: Frame) => setupCodes.includes(frame.gateway);

/**
 * Whom a frame concerns, among the records that heard it. All devices of a gateway share its topic and its
 * connection, and the frame names the one it is about by its address; without an address the gateway
 * speaks for itself. So do the hubs of locks and of radio devices, and fans
 * that send for infrared remotes. Undefined for a device that the house does not know.
 */
export function addresseeOf(
  devices: readonly DeviceRecord[],
  frame: Frame,
): DeviceRecord | undefined {
  const [first] = devices;
  if (!isDeviceLan(first?.root_type))
    return devices.find(({ root_type }) => kindOf(root_type)?.isSpokesman) ?? first;
  const gateway = devices.find(({ root_type }) => FunctionCustom.isGateway(root_type));
  if (frame.device_addr === undefined || isSetupFrame(frame)) return gateway ?? first;
  return devices.find((device) => equalVal(addressOf(device), frame.device_addr));
}

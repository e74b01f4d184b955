import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from './FunctionCustom';
import { familyOf, type KnownFamily } from './family';
import { getRootType } from './frameKey';
import { DeviceCmd } from './frames/DeviceCmd';
import { LanCmd } from './frames/LanCmd';
import { controlDeviceLan } from './lan/connection';
import { getMetaDataGatewayTypeDevice, isDeviceLan } from './lan/gateway';
import { MQTTControl } from './mqtt/send';

/** The question to a gateway, or to a device behind one. */
function questionOverGateway(device: DeviceRecord): string {
  if (FunctionCustom.isGateway(device.root_type)) return LanCmd.cmdGetInfoGateway(device);
  const address = getMetaDataGatewayTypeDevice(device)?.device_addr;
  // Without an address all devices of the network would answer.
  return address === undefined ? '' : LanCmd.cmdGetStateLanV2(address);
}

/** Asks for the information report; families that know more ask for the rest themselves. */
export function askForInfo(device: DeviceRecord) {
  if (isDeviceLan(device.root_type)) controlDeviceLan(device, questionOverGateway(device));
  else MQTTControl.send(device, DeviceCmd.getCmdGetEspInfo(getRootType(device)));
}

/** Devices that are asked in one go. In a large house the first answers show before the last question. */
const AT_ONCE = 40;

function askOneByOne(devices: readonly DeviceRecord[]) {
  for (const device of devices.slice(0, AT_ONCE))
    try {
      (familyOf(device.root_type)?.askState ?? askForInfo)(device);
    } catch {
      // A record without what its frames are sealed with; the others are asked all the same.
    }
  if (devices.length > AT_ONCE) setTimeout(() => askOneByOne(devices.slice(AT_ONCE)));
}

/** Asks each device for its state, in the words of its family. */
export function askForState(devices: readonly DeviceRecord[]) {
  const together = new Map<KnownFamily, DeviceRecord[]>();
  const alone: DeviceRecord[] = [];
  for (const device of devices) {
    const family = familyOf(device.root_type);
    if (!family?.askStates) alone.push(device);
    else together.set(family, [...(together.get(family) ?? []), device]);
  }
  askOneByOne(alone);
  for (const [family, members] of together) family.askStates?.(members);
}

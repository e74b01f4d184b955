import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { FunctionCustom } from './FunctionCustom';
import { familyOf, type KnownFamily } from './family';
import { getRootType } from './frameKey';
import { BlindCmd } from './frames/BlindCmd';
import { DeviceCmd } from './frames/DeviceCmd';
import { LanCmd } from './frames/LanCmd';
import { SwitchCmd } from './frames/SwitchCmd';
import { isOf } from './kinds';
import { controlDeviceLan } from './lan/connection';
import { getMetaDataGatewayTypeDevice, isDeviceLan } from './lan/gateway';
import { MQTTControl } from './mqtt/send';

const isInputModule = isOf('inputModule');
/** What the information report leaves out. */
function furtherQuestion(device: DeviceRecord): string | undefined {
  const { root_type: kind } = device;
  if (FunctionCustom.isTypeBlind(kind)) return BlindCmd.getCmdWithUser(kind, BlindCmd.CODE_RUNNING);
  if (FunctionCustom.isTypeShock(kind)) return SwitchCmd.getStatusAntiShock(device);
  if (isInputModule(kind)) return SwitchCmd.getInputPin(kind, currentUser()?.id);
}

/** The question to a gateway, or to a device behind one. */
function questionOverGateway(device: DeviceRecord): string {
  const { root_type: kind } = device;
  if (FunctionCustom.isGateway(kind)) return LanCmd.cmdGetInfoGateway(device);
  // The gateway tells the rest of them in every round.
  if (FunctionCustom.isTypeVorn_Swsock(kind)) return LanCmd.getStatusAntiShockLan(device);
  const address = getMetaDataGatewayTypeDevice(device)?.device_addr;
  // Without an address all devices of the network would answer.
  return address === undefined ? '' : LanCmd.cmdGetStateLanV2(address);
}

/** The question of every device whose family has none of its own. */
function askCommon(device: DeviceRecord) {
  if (isDeviceLan(device.root_type)) {
    controlDeviceLan(device, questionOverGateway(device));
    return;
  }
  MQTTControl.send(device, DeviceCmd.getCmdGetEspInfo(getRootType(device)));
  const further = furtherQuestion(device);
  if (further) MQTTControl.send(device, further);
}

/** Devices that are asked in one go. In a large house the first answers show before the last question. */
const AT_ONCE = 40;

function askOneByOne(devices: readonly DeviceRecord[]) {
  for (const device of devices.slice(0, AT_ONCE))
    try {
      (familyOf(device.root_type)?.askState ?? askCommon)(device);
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

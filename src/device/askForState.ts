import { flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { askDevice, type Question, sendToDevice } from './ask';
import { FunctionCustom } from './FunctionCustom';
import { type Frame, familyOf, type KnownFamily } from './family';
import { getRootType } from './frameKey';
import { DeviceCmd } from './frames/DeviceCmd';
import { LanCmd } from './frames/LanCmd';
import { controlDeviceLan } from './lan/connection';
import { addressOf, isDeviceLan } from './lan/gateway';
import { MQTTControl } from './mqtt/send';
import { SILENCE } from './silence';

/** The question to a gateway, or to a device behind one. */
function questionOverGateway(device: DeviceRecord): string {
  if (FunctionCustom.isGateway(device.root_type)) return LanCmd.cmdGetInfoGateway(device);
  const address = addressOf(device);
  // Without an address all devices of the network would answer.
  return address === undefined ? '' : LanCmd.cmdGetStateLanV2(address);
}

/** Asks for the information report; families that know more ask for the rest themselves. */
export function askForInfo(device: DeviceRecord) {
  if (isDeviceLan(device.root_type)) controlDeviceLan(device, questionOverGateway(device));
  else MQTTControl.send(device, DeviceCmd.getCmdGetEspInfo(getRootType(device)));
}

/** Devices that are asked in one go. The first answers show before the last question, and taps are heard in between. */
const AT_ONCE = 15;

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

/**
 * Tells a device something of which it may say nothing, and asks how it is right after. Gives its first word since;
 * without one it fails with `NoAnswer`.
 */
export const hearAfter = (question: Question, speaker = question.device): Promise<Frame> =>
  askDevice({
    ...{ isAnswer: () => true, ...question, answers: 'any', timeout: SILENCE },
    send(to, command) {
      const isSent = (question.send ?? sendToDevice)(to, command);
      if (isSent) askForState([speaker]);
      return isSent;
    },
  });

/** Has a device wait for a new remote. When it says no word, the person is told, and `onSilence` ends the waiting. */
export function letLearn(device: DeviceRecord, command: string, onSilence: () => void) {
  hearAfter({ device, command }).catch(() => {
    flashMessageShowWarning(translate('deviceSilent', { nameDevice: device.name }));
    onSilence();
  });
}

import type { DeviceRecord } from '../../app/records';
import { askDevice, hasRefused } from '../../device/ask';
import { askForState } from '../../device/askForState';
import { FunctionCustom } from '../../device/FunctionCustom';
import { type Frame, familyOf } from '../../device/family';
import { getRootType } from '../../device/frameKey';
import { userNumber } from '../../device/frames/DeviceCmd';
import { LanCmd } from '../../device/frames/LanCmd';
import { MQTTCommand } from '../../device/frames/MQTTCommand';
import { getDeviceById } from '../../device/lookup';
import { sendCommand } from '../../device/mqtt/send';

/** Devices that can be asked which networks they see. */
export const tellsNetworks = ({ root_type: kind }: DeviceRecord): boolean =>
  !!familyOf(kind)?.askNetworks || FunctionCustom.isGatewaySupportWifi(kind);

/** They come as `listWifiNear`. */
export const askForNetworks = (device: DeviceRecord) =>
  familyOf(device.root_type)?.askNetworks?.(device) ?? sendCommand(device, LanCmd.cmdGetWifiNear());

/** ms in which a device has left its old network and joined the other one */
const MOVES = 60_000;
/** ms after which it is asked again where it is */
const AGAIN = 5000;

/** where a device is that was told another Wi-Fi */
export type Moved = 'there' | 'stays' | 'unheard';

/** Tells a device of the house another Wi-Fi, and waits until it speaks from there. */
export async function setWifi(device: DeviceRecord, ssid: string, pass: string): Promise<Moved> {
  const key = getRootType(device);
  const command = FunctionCustom.isGatewaySupportWifi(device.root_type)
    ? LanCmd.cmdSetWifi(ssid, pass)
    : MQTTCommand.cmdChangeWifi(device.root_type, ssid, pass, userNumber());
  const { [key]: code }: Frame = JSON.parse(command);
  const refuses = (word: Frame) => word[key] === code && hasRefused(word);
  const isThere = (word: Frame) => {
    // Gateways tell their network under a member of its own, and have no address in it before they are there.
    const { wifi } = word as { wifi?: { ssid?: string; ip?: string } };
    if (wifi) return wifi.ssid === ssid && wifi.ip !== '0.0.0.0';
    // One that only repeats the command is still on its way.
    return word.ssid === ssid && word[key] !== code;
  };

  let isSent = false;
  const asking = setInterval(() => askForState([getDeviceById(device.id) ?? device]), AGAIN);
  try {
    const answer = await askDevice({
      ...{ device, command, answers: 'any', timeout: MOVES },
      isAnswer: (word) => isThere(word) || refuses(word),
      send(to, text) {
        isSent = sendCommand(to, text);
        return isSent;
      },
    });
    return refuses(answer) ? 'stays' : 'there';
  } catch {
    return isSent ? 'unheard' : 'stays';
  } finally {
    clearInterval(asking);
  }
}

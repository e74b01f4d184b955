import { KEY_PERMISSION_CONTROL, type Permission } from '../app/constants/roles';
import { flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { steer } from '../device/control';
import { checkOnline } from '../device/DeviceStatus';
import { sendCommand } from '../device/mqtt/send';
import { checkAllowByPermission } from '../device/rights';
import { DLedCmd } from './DLedCmd';
import { commandRootOf, indexOfLamp } from './ledNetwork';
import { type LedTopic, lightOf } from './topics';

/** Whether the device can be told something now, and by this person. Says why not. */
export function mayTell(device: DeviceRecord, permission: Permission = KEY_PERMISSION_CONTROL) {
  if (checkOnline(device)) return checkAllowByPermission(device, permission, true);
  flashMessageShowWarning(translate('deviceOffline'));
  return false;
}

/** ms after a command at which all lamps have followed it */
const FOLLOWED = 500;
const asking = new Map<string, ReturnType<typeof setTimeout>>();

/** Asks a network for the state of its lamps, once however many want to know. */
export function askLamps(root: DeviceRecord, delay = FOLLOWED) {
  clearTimeout(asking.get(root.root_id));
  const ask = () => {
    asking.delete(root.root_id);
    sendCommand(root, DLedCmd.getCmdGetStatusListChild(root));
  };
  asking.set(root.root_id, setTimeout(ask, delay));
}

/** Asks a network how it is. Its lamps are reached through the root, which answers for them. */
export function askNet(device: DeviceRecord) {
  if (commandRootOf(device)?.id !== device.id) return;
  sendCommand(device, DLedCmd.getCmdGetInfoOnline(device));
  askLamps(device);
}

export function turnNet(root: DeviceRecord) {
  steer(root, DLedCmd.getCmdToTurnOnOffAllNet(root));
  askLamps(root);
}

export function turnPower(root: DeviceRecord) {
  steer(root, DLedCmd.getCmdTurnOnOffPowerSource(root));
  askLamps(root);
}

/** The root says nothing for a lamp that it does not reach; the states that it tells afterwards do. */
function tellLamp(root: DeviceRecord, command: string) {
  steer(root, command);
  askLamps(root);
}

export const turnLamp = (root: DeviceRecord, lamp: DeviceRecord) =>
  tellLamp(root, DLedCmd.getCmdToTurnOnOffChild(lamp, indexOfLamp(lamp), root));

/** The two lights that can be set, as fields of the record. */
export type Light = 'brightness' | 'warmth';

/** The light that a lamp gives now is told with its state, not with every answer to a command. */
export function askLight(root: DeviceRecord, lamp?: DeviceRecord) {
  const question = lamp
    ? DLedCmd.getCmdGetInfoLed(indexOfLamp(lamp), root)
    : DLedCmd.getCmdGetInfoOnline(root);
  setTimeout(() => sendCommand(root, question), FOLLOWED);
}

/** Sets the light of one lamp or, without one, of the whole network; in percent. */
export function setLight(root: DeviceRecord, light: Light, value: number, lamp?: DeviceRecord) {
  const isBrightness = light === 'brightness';
  askLight(root, lamp);
  if (lamp) {
    const build = isBrightness ? DLedCmd.getCmdSetBrightnessChild : DLedCmd.getCmdSetWarmthChild;
    return tellLamp(root, build(value, indexOfLamp(lamp), root));
  }
  const build = isBrightness ? DLedCmd.getCmdSetBrightnessAll : DLedCmd.getCmdSetWarmthAll;
  steer(root, build(value, root));
}

export function showScene(root: DeviceRecord, topic: LedTopic) {
  const light = lightOf(topic);
  if (light.length === 0) return;
  vibrateOnCommand();
  steer(root, DLedCmd.getCmdSendTopicLed(root, light));
  askLight(root);
  askLamps(root);
}

import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { changeDevice } from '../device/changes';
import { checkOnline, DeviceStatus } from '../device/DeviceStatus';
import { MQTTControl } from '../device/mqtt/send';
import { mayControl } from '../device/rights';
import { categoryOf } from './keys';
import { tellHub } from './tellHub';
import { isRadio, transmitterOf } from './transmitters';

const { DEVICE_SWITCH_TURN_VALUE_ON: ON, DEVICE_SWITCH_TURN_VALUE_OFF: OFF } = DeviceStatus;

/** ms for which a hub that was there is not asked again: keys are pressed in quick succession */
const TRUST = 10_000;
/** by the reply topic of a hub: when it was asked last */
const askedAt = new Map<string, number>();

/**
 * Sends a code through the hub of a remote, or through the hub itself. False when it was not sent; the person has been
 * told why then. `power` says what the key does to the power, which only remotes keep. `onHeard` keeps what else the key
 * stands for, once the hub has heard it.
 */
export function sendKey(
  device: DeviceRecord,
  code: string,
  power?: number,
  onHeard?: () => void,
): boolean {
  if (!mayControl(device)) return false;
  // Radio hubs are always tried: each key asks anew whether they are there.
  if (!isRadio(device) && !checkOnline(device)) {
    flashMessageShowWarning(translate('deviceOffLine'));
    return false;
  }
  vibrateOnCommand();
  const { topicpub } = device;
  const command = transmitterOf(device).send(device, code);
  const changesPower = power !== undefined && !!categoryOf(device);
  const isTrusted = Date.now() - (askedAt.get(topicpub) ?? 0) < TRUST;
  let isSent: boolean;
  if (isTrusted && !changesPower && !onHeard) isSent = MQTTControl.send(device, command);
  else {
    askedAt.set(topicpub, Date.now());
    isSent = tellHub(device, command, (answer) => {
      if (!answer) return void askedAt.delete(topicpub);
      onHeard?.();
      if (changesPower)
        appStore.dispatch(changeDevice(device, { value: power ? ON : OFF, powerTV: power }));
    });
  }
  if (!isSent) flashMessageShowError(translate('warningNotInternet'));
  return isSent;
}

import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { changeDevice } from '../device/changes';
import { checkOnline, DeviceStatus } from '../device/DeviceStatus';
import { MQTTControl } from '../device/mqtt/send';
import { mayControl } from '../device/rights';
import { watchHub } from './hubSilence';
import { categoryOf } from './keys';
import { isRadio, transmitterOf } from './transmitters';

const { DEVICE_SWITCH_TURN_VALUE_ON: ON, DEVICE_SWITCH_TURN_VALUE_OFF: OFF } = DeviceStatus;

/** ms for which a hub that has been asked is not asked again: keys are pressed in quick succession */
const TRUST = 10_000;
const askedAt = new Map<string, number>();

/** With `undo`, which forgets what the key has changed, it is asked all the same. */
function askHub(device: DeviceRecord, undo?: () => void) {
  const { topicpub } = device;
  if (!undo && Date.now() - (askedAt.get(topicpub) ?? 0) < TRUST) return;
  askedAt.set(topicpub, Date.now());
  watchHub(device, () => {
    askedAt.delete(topicpub);
    undo?.();
  });
}

/**
 * Sends a code through the hub of a remote, or through the hub itself. False when it was not sent; the person has been
 * told why then. `power` says what the key does to the power, which only remotes keep. `undo` forgets what else was
 * kept of the key, when the hub says nothing.
 */
export function sendKey(
  device: DeviceRecord,
  code: string,
  power?: number,
  undo?: () => void,
): boolean {
  if (!mayControl(device)) return false;
  // Radio hubs are always tried: each key asks anew whether they are there.
  if (!isRadio(device) && !checkOnline(device)) {
    flashMessageShowWarning(translate('deviceOffLine'));
    return false;
  }
  vibrateOnCommand();
  if (!MQTTControl.send(device, transmitterOf(device).send(device, code))) {
    flashMessageShowError(translate('warningNotInternet'));
    return false;
  }
  if (power === undefined || !categoryOf(device)) {
    askHub(device, undo);
    return true;
  }
  const { value, powerTV } = device;
  askHub(device, () => appStore.dispatch(changeDevice(device, { value, powerTV })));
  appStore.dispatch(changeDevice(device, { value: power ? ON : OFF, powerTV: power }));
  return true;
}

import { confirm } from '../../app/alert';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
  ToastJS,
} from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { askDevice, hasRefused, type Question, sendToDevice } from '../../device/ask';
import { extraOf } from '../../device/extraOf';
import type { Frame } from '../../device/family';
import { userNumber } from '../../device/frames/DeviceCmd';
import { getDeviceById } from '../../device/lookup';
import { MqttControlNew } from '../../device/mqtt/send';
import { mayControl } from '../../device/rights';
import { HubLockCmd } from '../hub/HubLockCmd';
import { SmartLockCmd } from './SmartLockCmd';

const isLinked = (lock: DeviceRecord) => !!getDeviceById(lock.id)?.devicesBle;

/**
 * Tells the lock something over its link to the phone and waits for its answer. Without a link the lock is
 * looked for, and the person has to say it again: nothing is sent when it is found later. Fails with a text.
 */
export function askLock(
  lock: DeviceRecord,
  command: string,
  patience: Pick<Question, 'timeout' | 'isAnswer'> = {},
) {
  const failure = translate(isLinked(lock) ? 'slock.noAnswer' : 'slock.notLinked');
  return askDevice({ device: lock, command, ...patience }).catch(() => {
    throw failure;
  });
}

/** Has the lock keep something, over its link. Fails with a text when it refuses or is silent. */
export async function keepInLock(lock: DeviceRecord, command: string) {
  if (hasRefused(await askLock(lock, command))) throw translate('slock.refused');
}

/** ms for which an answer that comes over the broker is awaited */
const FROM_AFAR = 10_000;

/** Opens or locks it over its link, or by another road. Fails with a text when it refuses or is silent. */
async function operate(lock: DeviceRecord, isToOpen: boolean, send?: Question['send']) {
  const command = isToOpen ? SmartLockCmd.getCmdUnlock() : SmartLockCmd.getCmdLockSlock();
  // It also tells of what others do with it.
  const isAnswer = ({ u, unlock, result }: Frame) =>
    result !== undefined && equalVal(unlock, isToOpen ? 1 : 0) && equalVal(u, userNumber());
  const answer = send
    ? askDevice({ device: lock, command, isAnswer, send, timeout: FROM_AFAR }).catch(() => {
        throw translate('deviceSilent', { nameDevice: lock.name });
      })
    : askLock(lock, command, { isAnswer });
  if (equalVal((await answer).result, 0)) throw translate('slock.refused');
}

/** Opens the lock that the phone is linked with, or locks it. What is shown then it says itself. */
export async function operateLock(lock: DeviceRecord, isToOpen: boolean) {
  if (!mayControl(lock)) return;
  if (isLinked(lock)) return operate(lock, isToOpen).catch(flashMessageShowError);
  // It is looked for now, and the person presses again once it is there.
  sendToDevice(lock, isToOpen ? SmartLockCmd.getCmdUnlock() : SmartLockCmd.getCmdLockSlock());
  ToastJS.show(translate('slock.connectingMessage'));
}

const isOnBroker = () => !!appStore.getState().socket.socket?.isConnected();

/** Says something to the hub in whose care a lock is. False when it has none, or nobody hears. */
export function tellHubOf(lock: DeviceRecord, frame: string): boolean {
  const { hubId } = extraOf(lock);
  if (!hubId || !isOnBroker()) return false;
  MqttControlNew.sendCmdWithTopic(hubId, frame, lock.topicsub);
  return true;
}

const sendThroughHub = (lock: DeviceRecord, command: string) =>
  tellHubOf(lock, HubLockCmd.getCmdSendMessageToLock(lock.root_id, command));

/** Opens or locks it from afar, by way of its hub, once the person has confirmed it. */
export async function operateFromAfar(lock: DeviceRecord, isToOpen: boolean) {
  if (!mayControl(lock)) return;
  const isSure = await confirm({
    title: translate(isToOpen ? 'slock.askUnlock' : 'slock.remoteControlLockQuestion', {
      name: lock.name,
    }),
    message: isToOpen ? translate('slock.remoteControlQuestion') : undefined,
    ok: translate(isToOpen ? 'unLockDoor' : 'lockDoor'),
    cancel: translate(isToOpen ? 'slock.keepLocked' : 'cancel'),
  });
  if (!isSure) return;
  const now = getDeviceById(lock.id) ?? lock;
  if (!extraOf(now).hubId) return flashMessageShowWarning(translate('HubLock.hubNotSetting'));
  if (equalVal(now.onlineLock, 0))
    return flashMessageShowWarning(translate('HubLock.lostConnectToHub'));
  try {
    await operate(now, isToOpen, sendThroughHub);
    flashMessageShowSuccess(translate(isToOpen ? 'unlockDoor' : 'lock'));
  } catch (error) {
    flashMessageShowError(error);
  }
}

/**
 * Opens a lock for somebody who stands before it and has asked. The server has to agree first; its words are shown
 * once the lock is open. `open` fails with a text when it is not. True when it is.
 */
export async function setControlSlock(
  lock: DeviceRecord,
  open = () => operate(lock, true, MqttControlNew.sendCmd),
): Promise<boolean> {
  if (!mayControl(lock)) return false;
  try {
    const { message } = await RequestClient.asUser(ApiUrlTable.requestControlSlock(), {
      device_id: lock.id,
    });
    await open();
    flashMessageShowSuccess(message);
    return true;
  } catch (error) {
    flashMessageShowError(error);
    return false;
  }
}

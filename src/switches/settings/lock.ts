import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { askDevice, NoAnswer } from '../../device/ask';
import { changeDevice } from '../../device/changes';
import { SHOW_ASK_TURN_ON_OFF } from '../../device/control';
import { LanCmd } from '../../device/frames/LanCmd';
import { MQTTCommand } from '../../device/frames/MQTTCommand';
import { isDeviceSwitchLan } from '../../device/lan/gateway';
import { toggleChangeConfirmTurnOnOff } from '../../device/requests';

export const getValueLockMode = ({ lockMode }: DeviceRecord) => equalVal(lockMode, 1);
export const getValueQuestionTurnOnOff = ({ confirm_turn }: DeviceRecord) =>
  equalVal(confirm_turn, SHOW_ASK_TURN_ON_OFF);

/** Locks the buttons of a channel or frees them. The record follows the device's answer. */
export async function changeLockMode(isOn: boolean, device: DeviceRecord) {
  const { root_type: kind, index_in_root } = device;
  const lock = isOn ? 1 : 0;
  const command = isDeviceSwitchLan(kind)
    ? LanCmd.cmdSetLockChild(device, lock)
    : MQTTCommand.cmd_lock_child(kind, Number(index_in_root) - 1, lock, currentUser()?.id);
  await askDevice({ device, command });
}

/** Lets the app ask before a tap switches the channel. */
export async function changeAskTurnOnOff(isOn: boolean, device: DeviceRecord) {
  await toggleChangeConfirmTurnOnOff(device.id, isOn ? SHOW_ASK_TURN_ON_OFF : 0);
  appStore.dispatch(changeDevice(device, { confirm_turn: isOn ? '1' : '0' }));
}

/** Protection against switching by mistake: at the wall, in the app. */
export interface Protection {
  isLocked: boolean;
  isAsking: boolean;
}

/** Changes what has to be changed, and tells how that went. */
export async function protect(device: DeviceRecord, { isLocked, isAsking }: Protection) {
  try {
    if (isAsking !== getValueQuestionTurnOnOff(device)) await changeAskTurnOnOff(isAsking, device);
    if (isLocked !== getValueLockMode(device)) await changeLockMode(isLocked, device);
    flashMessageShowSuccess(translate('settingSuccess'));
  } catch (error) {
    flashMessageShowError(
      error instanceof NoAnswer ? translate('deviceSilent', { nameDevice: device.name }) : error,
    );
  }
}

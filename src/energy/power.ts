import { confirm } from '../app/alert';
import { LOCK_BUTTON_ATM_IN_APP } from '../app/constants/energy';
import { ROOT_TYPE_ATM_WIFI_V3 } from '../app/constants/kinds';
import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { SHOW_ASK_TURN_ON_OFF } from '../device/control';
import { extraOf } from '../device/extraOf';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById } from '../device/lookup';
import { isSwitchTurnOn } from '../device/state';
import { turnDevice } from '../device/turn';

/** Can it be locked while somebody works on the line? */
export const hasRepairLock = ({ root_type: kind }: DeviceRecord) =>
  FunctionCustom.isTypeATM(kind) || kind === ROOT_TYPE_ATM_WIFI_V3;

/** Why nobody may switch the device now. */
function lockOf(device: DeviceRecord): TextKey | undefined {
  const isLocked = (value: unknown) => equalVal(value, LOCK_BUTTON_ATM_IN_APP);
  if (isLocked(extraOf(device).lock_on_app)) return 'ATM.mgsLockDevice';
  return hasRepairLock(device) && isLocked(device.lockMode) ? 'ATM.mgsLockRepair' : undefined;
}

/** Says why it may not be switched now, if it may not. */
function refuses(device: DeviceRecord): boolean {
  const lock = lockOf(device);
  if (lock) flashMessageShowError(translate(lock));
  return !!lock;
}

/** What is asked before a device is switched over. */
function questionTo(device: DeviceRecord): TextKey | undefined {
  if (isSwitchTurnOn(device)) return 'ATM.confirmTurnOffAtm';
  return equalVal(device.confirm_turn, SHOW_ASK_TURN_ON_OFF) ? 'textConfirm' : undefined;
}

/**
 * Switches a breaker or meter over, unless it is locked or the person thinks better of it: gives whether it was told.
 * What it shall do is settled before he is asked. The power may go off meanwhile, and must not come back by his "yes".
 */
export async function pressPower(device: DeviceRecord): Promise<boolean> {
  if (refuses(device)) return false;
  const isOn = isSwitchTurnOn(device);
  const question = questionTo(device);
  const isMeant =
    !question ||
    (await confirm({
      title: translate(isOn ? 'ATM.askOff' : 'ATM.askOn', { name: device.name }),
      message: isOn ? translate('ATM.confirmTurnOffAtm') : undefined,
      ok: translate(isOn ? 'ATM.cut' : 'alarm.turnOn'),
      cancel: translate('cancel'),
    }));
  // Somebody may have locked it while the question stood there, to work on the line.
  if (!isMeant || refuses(getDeviceById(device.id) ?? device)) return false;
  turnDevice(device, !isOn);
  return true;
}

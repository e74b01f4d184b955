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
import { transmitterOf } from './transmitters';

declare module '../app/records' {
  interface DeviceRecord {
    /** what the last power key of a remote stood for */
    powerTV?: number;
  }
}

const { DEVICE_SWITCH_TURN_VALUE_ON: ON, DEVICE_SWITCH_TURN_VALUE_OFF: OFF } = DeviceStatus;

/**
 * Sends a code through the hub of a remote, or through the hub itself. False when it was not sent; the person has been
 * told why then. `power` says what the key does to the power, which only remotes keep.
 */
export function sendKey(device: DeviceRecord, code: string, power?: number): boolean {
  if (!mayControl(device)) return false;
  if (!checkOnline(device)) {
    flashMessageShowWarning(translate('deviceOffLine'));
    return false;
  }
  vibrateOnCommand();
  if (!MQTTControl.send(device, transmitterOf(device).send(device, code))) {
    flashMessageShowError(translate('warningNotInternet'));
    return false;
  }
  if (power !== undefined && categoryOf(device))
    appStore.dispatch(changeDevice(device, { value: power ? ON : OFF, powerTV: power }));
  return true;
}

import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { watchSilence } from '../device/control';
import { checkOnline } from '../device/DeviceStatus';
import { sendCommand } from '../device/mqtt/send';
import { mayControl } from '../device/rights';

/** Tells a fan what to do. What it shows changes when it answers. */
export function tellFan(fan: DeviceRecord, command: string) {
  if (!mayControl(fan)) return;
  if (!checkOnline(fan)) return flashMessageShowWarning(translate('deviceOffLine'));
  vibrateOnCommand();
  if (!sendCommand(fan, command)) return flashMessageShowError(translate('warningNotInternet'));
  watchSilence(fan, () =>
    flashMessageShowWarning(translate('deviceSilent', { nameDevice: fan.name })),
  );
}

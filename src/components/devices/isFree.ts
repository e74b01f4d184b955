import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { FunctionCustom } from '../../device/FunctionCustom';
import { isControlledByMeter } from '../../device/helpers/abilities';

/** Whether users can switch the device. If a meter does, shows a message. */
export function isFree(device: DeviceRecord): boolean {
  if (!isControlledByMeter(device)) return true;
  flashMessageShowWarning(translate('ElMeter.warningDualMeterBalanceMode'));
  return false;
}

/** Like `isFree`, for timers. They can't control pumps in automatic mode either. */
export function isFreeForTimers(device: DeviceRecord): boolean {
  const isAutomatic = FunctionCustom.isTypeBuoy(device.root_type) && equalVal(device.buoyState, 1);
  if (!isAutomatic) return isFree(device);
  flashMessageShowError(translate('buoy.functionOnlyRunWhenModeAuto'));
  return false;
}

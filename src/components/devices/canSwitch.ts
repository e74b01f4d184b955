import { equalVal } from '../../app/helpers/values';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/messages/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { isControlledByMeter } from '../../device/records/abilities';

/** Whether users can switch the device. Shows a message if a meter switches it. */
export function canSwitchManually(device: DeviceRecord): boolean {
  if (!isControlledByMeter(device)) return true;
  flashMessageShowWarning(translate('ElMeter.warningDualMeterBalanceMode'));
  return false;
}

/** Like `canSwitchManually`, for timers. They can't switch pumps in automatic mode either. */
export function canSwitchByTimer(device: DeviceRecord): boolean {
  const isAutomatic = FunctionCustom.isTypeBuoy(device.root_type) && equalVal(device.buoyState, 1);
  if (!isAutomatic) return canSwitchManually(device);
  flashMessageShowError(translate('buoy.functionOnlyRunWhenModeAuto'));
  return false;
}

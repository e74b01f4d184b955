import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { keepDoorSetting } from '../../device/doorSettings';
import { biometrics } from '../../platform/biometrics';

/** Whether the phone may let its owner pass in place of the pattern. */
export async function knowMeByMyself(door: DeviceRecord, isEnableBiometric: boolean) {
  if (isEnableBiometric && (await biometrics.kind()) === 'none')
    return flashMessageShowError(translate('biometricNotSupport'));
  await keepDoorSetting(door, 'isEnableBiometric', isEnableBiometric);
}

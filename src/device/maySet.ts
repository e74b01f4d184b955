import { KEY_PERMISSION_SETTING_ADVANCED } from '../app/constants/roles';
import { flashMessageShowError } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { checkOnline } from './DeviceStatus';
import { checkAllowByPermission } from './rights';

/** May this person change the settings of a device? Says so when he may not. */
export const maySet = (device: DeviceRecord): boolean =>
  checkAllowByPermission(device, KEY_PERMISSION_SETTING_ADVANCED, true);

/** The same for settings that the device itself keeps: it has to be online. */
export const mayTellSetting = (device: DeviceRecord): boolean => maySet(device) && isThere(device);

/** Can the device hear a question now? Says so when it cannot. */
export function isThere(device: DeviceRecord): boolean {
  if (checkOnline(device)) return true;
  flashMessageShowError(translate('deviceOffLine'));
  return false;
}

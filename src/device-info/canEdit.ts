import { KEY_PERMISSION_SETTING_BASIC } from '../app/constants/roles';
import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from '../device/kinds/FunctionCustom';
import { getDeviceRootByRootChild } from '../device/records/ledGroups';
import { currentRooms } from '../device/records/rooms';
import { checkAllowByPermission } from '../device/rights/rights';

/**
 * Whether the user may rename the device; `warn` shows a message if not. For a lamp of an LED network, the permissions
 * for the network apply.
 */
export function canEdit(device: DeviceRecord, warn = true): boolean {
  const network =
    FunctionCustom.isDriverLedChild(device) && getDeviceRootByRootChild(currentRooms(), device);
  return checkAllowByPermission(network || device, KEY_PERMISSION_SETTING_BASIC, warn);
}

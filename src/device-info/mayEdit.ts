import { KEY_PERMISSION_SETTING_BASIC } from '../app/constants/roles';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceRootByRootChild } from '../device/helpers/ledGroups';
import { checkAllowByPermission } from '../device/rights';

/**
 * May the person change the device's name? Says so when he may not. A lamp is shared with its network, so
 * the rights on it are those on the network.
 */
export function mayEdit(device: DeviceRecord): boolean {
  const { room } = appStore.getState().room;
  const network = FunctionCustom.isDriverLedChild(device) && getDeviceRootByRootChild(room, device);
  return checkAllowByPermission(network || device, KEY_PERMISSION_SETTING_BASIC, true);
}

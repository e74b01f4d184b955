import { confirm } from '../app/alert';
import type { DeviceRecord } from '../app/records';
import { labelled, translate } from '../app/texts/translate';
import { checkOnline } from '../device/DeviceStatus';
import { openAddDevice } from '../device/helpers/setUp';
import { isOwenDevice } from '../device/rights';
import { canChangeSettings, requireOnline } from '../device/settingPermissions';
import { isBrokerReachable } from '../device/transports';

/** Says how offline devices get into a new Wi-Fi network, and offers to set them up again. */
export async function offerNewSetup(names: readonly string[]) {
  const isChosen = await confirm({
    title: labelled('lostConnect', names.join(', ')),
    message: translate('infoDevice.newWifiHint'),
    ok: translate('configDevice'),
  });
  if (isChosen) openAddDevice();
}

/** Whether the user can send the device another Wi-Fi network now. If it's offline, says what else they can do. */
export function canSendWifi(device: DeviceRecord): boolean {
  if (!canChangeSettings(device)) return false;
  // Only the owner can set it up again. Without a connection, it may be online.
  if (checkOnline(device) || !isOwenDevice(device) || !isBrokerReachable())
    return requireOnline(device);
  void offerNewSetup([device.name]);
  return false;
}

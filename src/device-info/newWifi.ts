import { confirm, showAlert } from '../app/alert';
import type { DeviceRecord } from '../app/records';
import { labelled, translate } from '../app/texts/translate';
import { checkOnline } from '../device/DeviceStatus';
import { FunctionCustom } from '../device/FunctionCustom';
import { openAddDevice } from '../device/helpers/setUp';
import { kindOf } from '../device/kinds';
import { requireOnline } from '../device/reach/availability';
import { houseConnection } from '../device/reach/connection';
import { isOwenDevice } from '../device/rights';
import { canChangeSettings } from '../device/settingPermissions';
import { distinctName } from '../device/state';

/** Says how devices get into a new Wi-Fi network that can't be sent to them, and offers to set them up again. */
export async function offerNewSetup(devices: readonly DeviceRecord[]) {
  const names = devices.map(distinctName).join(', ');
  const title = devices.every(checkOnline) ? names : labelled('lostConnect', names);
  // Gateways can also be connected by cable, which keeps everything that they have stored.
  if (devices.every(({ root_type }) => FunctionCustom.isGateway(root_type)))
    return showAlert({
      title,
      message: translate('infoDevice.gatewayWifiHint'),
      buttons: [{ text: translate('ok') }],
    });
  const isChosen = await confirm({
    title,
    message: translate('infoDevice.newWifiHint'),
    ok: translate('configDevice'),
  });
  if (isChosen) openAddDevice();
}

/** Whether the user can send the device another Wi-Fi network now. If not, says what else they can do. */
export function canSendWifi(device: DeviceRecord): boolean {
  if (!canChangeSettings(device)) return false;
  const isAsleep = !!kindOf(device.root_type)?.isBatterySaving;
  // Only the owner can set it up again. Without a connection, it may be online.
  if (!isAsleep && (checkOnline(device) || !isOwenDevice(device) || houseConnection() !== 'broker'))
    return requireOnline(device);
  void offerNewSetup([device]);
  return false;
}

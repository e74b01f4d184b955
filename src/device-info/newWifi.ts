import { confirm, showAlert } from '../app/messages/alert';
import type { DeviceRecord } from '../app/records';
import { labelled, translate } from '../app/texts/translate';
import { FunctionCustom } from '../device/kinds/FunctionCustom';
import { kindOf } from '../device/kinds/kinds';
import { requireOnline } from '../device/reach/availability';
import { houseConnection } from '../device/reach/connection';
import { checkOnline } from '../device/records/DeviceStatus';
import { distinctName } from '../device/records/state';
import { isOwenDevice } from '../device/rights/rights';
import { canChangeSettings } from '../device/settings/permissions';
import { openAddDevice } from '../device/setup/allowed';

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

import { flashMessageShowError } from '../app/flash';
import { isAndroid } from '../app/helpers/phone';
import type { DeviceRecord } from '../app/records';
import { ApiUrlTable } from '../app/server/urls';
import { translate } from '../app/texts/translate';
import { FunctionCustom } from '../device/FunctionCustom';
import { openSettings } from '../platform/openSettings';
import { ownModules } from '../platform/ownModules';

/** Puts a device on the phone's home screen. On iPhones the person does it, from the device's web page. */
export async function addShortcut({ id, root_type, name, category }: DeviceRecord) {
  const sortOfRemote = FunctionCustom.isTypeIRChild(root_type)
    ? Number.parseInt(String(category?.id), 10)
    : undefined;
  try {
    if (isAndroid) await ownModules.pinShortcut(id, root_type, name, sortOfRemote);
    else await openSettings.link(ApiUrlTable.deeplink(id, root_type, name, sortOfRemote));
  } catch {
    flashMessageShowError(translate('infoDevice.noShortcut'));
  }
}

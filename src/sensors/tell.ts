import { flashMessageShowError } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { askDevice, type Question } from '../device/ask';

type Options = Omit<Question, 'device' | 'command'>;

/**
 * Sends a setting. True once the device itself has confirmed it; else the person is told why not. `result`
 * and `r` are 1 in the answers of devices that say whether they agree.
 */
export async function tellSetting(
  device: DeviceRecord,
  command: string,
  options?: Options,
): Promise<boolean> {
  try {
    const { result, r = result } = await askDevice({ device, command, ...options });
    if (r === undefined || equalVal(r, 1)) return true;
    flashMessageShowError(translate('settingFail'));
  } catch {
    flashMessageShowError(translate('deviceSilent', { nameDevice: device.name }));
  }
  return false;
}

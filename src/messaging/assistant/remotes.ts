import { CATEGORY_AC, CATEGORY_CUSTOM_TV, CATEGORY_TV } from '../../app/constants/remotes';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { checkOnline } from '../../device/DeviceStatus';
import { mayControl } from '../../device/rights';
import { powerAC } from '../../remotes/airConditioner';
import { categoryOf, codeOf, keysOf } from '../../remotes/keys';
import { sendKey } from '../../remotes/sendKey';
import { doneText } from './confirmations';
import { speak } from './speak';

/** Switches what a remote stands for. Nobody hears back from it, so the person is told once the hub has the command. */
export function controlIRByAssistant(device: DeviceRecord, isOn: boolean) {
  const power = isOn ? 1 : 0;
  const category = categoryOf(device);
  let isSent: boolean;
  if (category === CATEGORY_TV || category === CATEGORY_CUSTOM_TV) {
    const keys = keysOf(device);
    // A learned remote may have a key for each of the two.
    const key = keys[isOn ? 'powerOn' : 'powerOff'] ?? keys.power;
    isSent = !!key?.key_value && sendKey(device, codeOf(device, key), power);
  } else if (category === CATEGORY_AC) {
    if (!mayControl(device)) return;
    if (!checkOnline(device)) return flashMessageShowWarning(translate('deviceOffLine'));
    isSent = powerAC(device, power) === 'sent';
  } else return speak(translate('deviceNotSupport'), 'danger');
  if (isSent) speak(doneText(device.name, isOn ? 'on' : 'off'));
  else speak(translate('controlDeviceFail'), 'danger');
}

import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { familyOf } from '../../device/family';
import { doneText } from './confirmations';
import { speak } from './speak';

/** Switches what a remote stands for. Nobody hears back from it, so the person is told once its hub has heard it. */
export function controlIRByAssistant(device: DeviceRecord, isOn: boolean) {
  const onHeard = () => speak(doneText(device.name, isOn ? 'on' : 'off'));
  const result = familyOf(device.root_type)?.turnBlindly?.(device, isOn, onHeard) ?? 'unable';
  if (result === 'notSent') speak(translate('controlDeviceFail'), 'danger');
  if (result === 'unable') speak(translate('deviceNotSupport'), 'danger');
}

import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { familyOf } from '../../device/family/family';
import { doneText } from './confirmations';
import { speak } from './speak';

/**
 * Switches an infrared device. Such devices send no feedback, so success is announced once the hub confirms the
 * command.
 */
export function controlIRByAssistant(device: DeviceRecord, isOn: boolean) {
  const onConfirmed = () => speak(doneText(device.name, isOn ? 'on' : 'off'));
  const result =
    familyOf(device.root_type)?.turnWithoutFeedback?.(device, isOn, onConfirmed) ?? 'unsupported';
  if (result === 'notSent') speak(translate('controlDeviceFail'), 'danger');
  if (result === 'unsupported') speak(translate('deviceNotSupport'), 'danger');
}

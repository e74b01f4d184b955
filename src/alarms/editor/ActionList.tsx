import { translate } from '../../app/texts/translate';
import { SettingChoice } from '../../components/SettingRows';
import type { TimerPickerProps } from '../../device/timers';
import { timersOf } from '../../device/timers';

/** What a device can do, in a list. */
export function ActionList<T>({ device, value, onChange }: TimerPickerProps<T>) {
  const timers = timersOf(device);
  const textOf = (choice: T) => timers?.textOf(device, choice) ?? '';
  return (
    <SettingChoice<T>
      icon="gesture-tap"
      text={translate('action')}
      sub={value === undefined ? translate('selectAction') : textOf(value)}
      choices={(timers?.choices(device) ?? []).map((choice) => ({
        value: choice,
        text: textOf(choice),
      }))}
      mayChange={() => true}
      onChoose={onChange}
    />
  );
}

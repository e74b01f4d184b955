import { translate } from '../../app/texts/translate';
import type { ChoicePickerProps } from '../../device/orders';
import { SettingChoice } from '../SettingRows';

/** What a device can do, in a list. */
export function ChoiceList<T>({ device, from, value, onChange }: ChoicePickerProps<T>) {
  return (
    <SettingChoice<T>
      icon="gesture-tap"
      text={translate('action')}
      sub={value === undefined ? translate('selectAction') : from.textOf(device, value)}
      choices={from.choices(device).map((choice) => ({
        value: choice,
        text: from.textOf(device, choice),
      }))}
      mayChange={() => true}
      onChoose={onChange}
    />
  );
}

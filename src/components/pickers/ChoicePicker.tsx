import { translate } from '../../app/texts/translate';
import type { ChoicePickerProps } from '../../device/orders';
import { InfoRow } from '../InfoRow';
import { ChoiceList } from './ChoiceList';
import { PercentSlider } from './PercentSlider';

/** What a device does, chosen in the way of its family or out of a list. */
export function ChoicePicker(props: ChoicePickerProps<unknown>) {
  const { device, from, value, onChange } = props;
  const Picker = from.picker?.();
  if (Picker) return <Picker {...props} />;
  if (from.openPicker)
    return (
      <InfoRow
        icon="gesture-tap"
        title="action"
        sub={
          value === undefined
            ? translate('selectAction')
            : (from.fullTextOf ?? from.textOf)(device, value)
        }
        onPress={() => from.openPicker?.(device, value, onChange)}
      />
    );
  return (
    <>
      <ChoiceList {...props} />
      <PercentSlider {...props} />
    </>
  );
}

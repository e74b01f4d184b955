import { useAsker } from '../../app/navigation/asker';
import { translate } from '../../app/texts/translate';
import type { ChoicePickerProps, Chosen } from '../../device/orders';
import { InfoRow } from '../rows/InfoRow';
import { ChoiceList } from './ChoiceList';
import { PercentSlider } from './PercentSlider';

/** What a device does, chosen in the way of its family or out of a list. */
export function ChoicePicker(props: ChoicePickerProps<Chosen>) {
  const { from } = props;
  const Picker = from.picker?.();
  if (Picker) return <Picker {...props} />;
  if (from.openPicker) return <PickerRow {...props} />;
  return (
    <>
      <ChoiceList {...props} />
      <PercentSlider {...props} />
    </>
  );
}

/** Leads to the screen on which it is chosen. */
function PickerRow({ device, from, value, onChange }: ChoicePickerProps<Chosen>) {
  const asker = useAsker(onChange);
  return (
    <InfoRow
      icon="gesture-tap"
      title="action"
      sub={
        value === undefined
          ? translate('selectAction')
          : (from.fullTextOf ?? from.textOf)(device, value)
      }
      onPress={() => from.openPicker?.(device, value, asker)}
    />
  );
}

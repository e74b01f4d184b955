import { KEY_NAME_AC } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import type { ChoicePickerProps } from '../../device/orders';
import type { AcState } from '../records';

/** Leads to the remote, on which the state of the air-conditioner is chosen. */
export function AcTimerPicker({ device, from, value, onChange }: ChoicePickerProps<AcState>) {
  return (
    <InfoRow
      icon="air-conditioner"
      title="action"
      sub={value ? from.textOf(device, value) : translate('selectAction')}
      onPress={() =>
        RootNavigator.navigate(KEY_NAME_AC, { device, picked: value, onPick: onChange })
      }
    />
  );
}

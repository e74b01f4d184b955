import { RootNavigator } from '../../app/navigation/RootNavigator';
import { translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/InfoRow';
import type { ChoicePickerProps } from '../../device/orders';
import { routeOfRemote } from '../routes';

/** Leads to the remote: what it shall do is chosen there. */
export function RemotePicker<Choice>(props: ChoicePickerProps<Choice>) {
  const { device, from, value, onChange } = props;
  return (
    <InfoRow
      icon="remote"
      title="action"
      sub={value === undefined ? translate('selectAction') : from.textOf(device, value)}
      onPress={() =>
        RootNavigator.navigate(routeOfRemote(device), { device, picked: value, onPick: onChange })
      }
    />
  );
}

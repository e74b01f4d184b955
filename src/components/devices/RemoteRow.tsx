import { View } from 'react-native';
import { flashMessageShowWarning } from '../../app/flash';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { IconView } from '../IconView';
import { MenuItem } from '../rows/MenuItem';
import { Touch } from '../Touch';

interface RemoteRowProps {
  name: string;
  /** what is known of it, a line each */
  facts: readonly string[];
  isBatteryLow: boolean;
  /** what a screen reader says of the button that removes it */
  removeLabel: string;
  onPress: () => void;
  onRemove: () => void;
}

/** points by which the icons at the end can be missed */
const BESIDE = 6;

/** A remote that commands a device. */
export function RemoteRow(props: RemoteRowProps) {
  const { name, facts, isBatteryLow, removeLabel, onPress, onRemove } = props;
  const palette = useTheme();
  const lowBattery = translate('sensorCommon.lowBattery');
  return (
    <MenuItem
      icon="remote"
      text={name}
      sub={facts.join('\n')}
      onPress={onPress}
      right={
        <View style={{ flexDirection: 'row', gap: 2 * BESIDE }}>
          {isBatteryLow ? (
            <Touch
              hitSlop={BESIDE}
              aria-label={lowBattery}
              onPress={() => flashMessageShowWarning(lowBattery)}
            >
              <IconView icon="battery-alert-variant-outline" iconColor={palette.red} />
            </Touch>
          ) : null}
          <Touch hitSlop={BESIDE} aria-label={removeLabel} onPress={onRemove}>
            <IconView icon="trash-can-outline" iconColor={palette.red} />
          </Touch>
        </View>
      }
    />
  );
}

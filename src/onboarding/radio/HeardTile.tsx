import { flashMessageShowWarning } from '../../app/flash';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { pictureOf } from '../../components/pictures/deviceSource';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { getTypeSerial } from '../../device/radio/serials';
import type { RfSerialEntry } from '../../device/radio/slices';
import { DeviceTile } from '../entry/DeviceTile';

interface HeardTileProps {
  child: RfSerialEntry;
  onPress: () => void;
}

/** A radio device that a hub hears. One that the maker does not know cannot be added. */
export function HeardTile({ child, onPress }: HeardTileProps) {
  const palette = useTheme();
  const Picture =
    pictureOf(String(getTypeSerial('type', child.type))) ?? ImageRegistry.iconDeviceDefault;
  return (
    <DeviceTile
      name={String(child.type_name || translate('strangeDevice'))}
      onPress={child.type ? onPress : () => flashMessageShowWarning(translate('notSupportDevice'))}
    >
      <Picture width={40} color={child.type ? palette.main : palette.iconDeviceOffline} />
    </DeviceTile>
  );
}

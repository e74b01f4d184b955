import { View } from 'react-native';
import { useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { HouseRows } from './HouseRows';

interface SheetManagerHouseProps {
  /** called before the switch */
  hideModal: () => void;
  onAdd: () => void;
}

/** What a bottom sheet shows for going to another house. */
export const SheetManagerHouse = (props: SheetManagerHouseProps) => (
  <View
    style={{
      margin: space.l,
      borderRadius: radius.l,
      backgroundColor: useTheme().modalSelectRoom.cardBackground,
    }}
  >
    <HouseRows {...props} />
  </View>
);

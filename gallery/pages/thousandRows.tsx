import { FlashList } from '@shopify/flash-list';
import { View } from 'react-native';
import { useTheme } from '../../src/app/theme/theme';
import { CustomSwitch } from '../../src/components/buttons/CustomSwitch';
import { MenuItem } from '../../src/components/rows/MenuItem';
import { Case } from '../Case';

const rows = Array.from({ length: 1000 }, (_, index) => index + 1);

export default function ThousandRows() {
  const palette = useTheme();
  return (
    <Case title="A thousand rows">
      <View style={{ height: 600, backgroundColor: palette.item, borderRadius: 16 }}>
        <FlashList
          testID="rows"
          data={rows}
          renderItem={({ item }) => (
            <MenuItem
              icon="lightbulb-outline"
              text={`Lamp ${item}`}
              sub="Living room"
              onPress={() => {}}
              right={<CustomSwitch value={item % 3 === 0} />}
            />
          )}
        />
      </View>
    </Case>
  );
}

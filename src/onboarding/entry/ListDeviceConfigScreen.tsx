import { View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { GridView } from '../../components/GridView';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { iconDeviceTableOld } from '../../components/pictures/kinds';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { checkHouseRoleToConfigDevice } from '../../device/helpers/setUp';
import type { ConfigGroup, ConfigKind } from '../common/kinds';
import { methodsOf, openMethod } from '../common/methods';

function onPressConfig(item: ConfigKind) {
  const [usual] = methodsOf(item);
  if (usual && checkHouseRoleToConfigDevice()) openMethod(usual, item);
}

function KindTile({ item }: { item: ConfigKind }) {
  const palette = useTheme();
  const styles = useStyles();
  const Picture = iconDeviceTableOld[item.root_type] ?? ImageRegistry.iconDeviceDefault;
  return (
    <Touch aria-label={item.name} onPress={() => onPressConfig(item)} style={styles.tile}>
      <Picture width={40} color={palette.main} />
      <TextView text={item.name} numberOfLines={3} style={styles.name} />
    </Touch>
  );
}

/** All sorts of devices that can be added by hand, by what they are for. */
export function ListDeviceConfigScreen({ listConfig }: { listConfig: () => ConfigGroup[] }) {
  const styles = useStyles();
  const groups = listConfig()
    .map((group) => ({
      ...group,
      devices: group.devices.filter((item) => methodsOf(item).length > 0),
    }))
    .filter(({ devices }) => devices.length > 0);
  return (
    <>
      <TextView text={translate('addManually')} role="heading" style={styles.title} />
      {groups.map(({ id, group_name, devices }) => (
        <View key={id} style={styles.group}>
          <TextView text={group_name} role="heading" style={styles.groupName} />
          <GridView
            data={devices}
            numColumns={isIpadOrTablet() ? 4 : 3}
            scrollEnabled={false}
            itemContainStyle={styles.cell}
            renderItemView={({ item }) => <KindTile item={item} />}
          />
        </View>
      ))}
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  title: {
    marginTop: space.l,
    fontSize: fontSize.subtitle,
    fontWeight: fontWeight.bold,
  },
  group: { padding: space.s, borderRadius: radius.l, backgroundColor: palette.item },
  groupName: {
    margin: space.s,
    fontSize: fontSize.small,
    fontWeight: fontWeight.bold,
    color: palette.textSubTitle,
  },
  // Long names take more lines: the pictures of a row stay in line.
  cell: { justifyContent: 'flex-start' },
  tile: {
    width: '100%',
    minHeight: 112,
    alignItems: 'center',
    gap: space.s,
    paddingVertical: space.m,
    paddingHorizontal: space.xs,
  },
  name: { fontSize: fontSize.small, textAlign: 'center' },
}));

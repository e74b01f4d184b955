import { memo } from 'react';
import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { pictureOf } from '../../components/pictures/deviceSource';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { TextView } from '../../components/TextView';
import { checkHouseRoleToConfigDevice } from '../../device/setup/allowed';
import type { ConfigGroup, ConfigKind } from '../common/adding';
import { methodsOf, openMethod } from '../common/methods';
import { DeviceTile, TileGrid } from './DeviceTile';

function onPressConfig(item: ConfigKind) {
  const [usual] = methodsOf(item);
  if (usual && checkHouseRoleToConfigDevice()) openMethod(usual, item);
}

function KindTile({ item }: { item: ConfigKind }) {
  const palette = useTheme();
  const Picture = pictureOf(item.root_type) ?? ImageRegistry.iconDeviceDefault;
  return (
    <DeviceTile name={item.name} onPress={() => onPressConfig(item)}>
      <Picture width={40} color={palette.main} />
    </DeviceTile>
  );
}

interface ListDeviceConfigProps {
  listConfig: () => ConfigGroup[];
}

/** All device types that can be added manually, in groups. The page renders often while it finds devices. */
export const ListDeviceConfigScreen = memo(({ listConfig }: ListDeviceConfigProps) => {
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
          <TileGrid data={devices} renderTile={(item) => <KindTile item={item} />} />
        </View>
      ))}
    </>
  );
});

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
}));

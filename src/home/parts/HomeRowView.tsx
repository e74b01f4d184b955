import { View } from 'react-native';
import { KEY_NAME_DETAIL_ROOM } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { RoomRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { ItemDevice } from '../../components/tiles/ItemDevice';
import { columns, type HomeRow } from '../rows';

/** The name of a room, which opens it. */
function RoomHead({ room, count }: { room: RoomRecord; count: number }) {
  const styles = useStyles();
  const palette = useTheme();
  return (
    <Touch
      aria-label={`${room.name}, ${translate('device')} (${count})`}
      onPress={() => RootNavigator.navigate(KEY_NAME_DETAIL_ROOM, { room })}
      style={styles.head}
    >
      <TextView text={room.name} role="heading" numberOfLines={1} style={styles.name} />
      <TextView text={count} style={styles.count} />
      <IconView
        icon="chevron-right"
        iconSize={20}
        iconColor={palette.textHind}
        iconStyle={{ margin: 0 }}
      />
    </Touch>
  );
}

export function HomeRowView({ row }: { row: HomeRow }) {
  const styles = useStyles();
  if ('room' in row) return <RoomHead room={row.room} count={row.count} />;
  return (
    <View style={styles.tiles}>
      {Array.from({ length: columns() }, (_, at) => {
        const device = row.devices[at];
        return (
          <View key={device?.id ?? at} style={styles.cell}>
            {device ? <ItemDevice device={device} tag="home" /> : null}
          </View>
        );
      })}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    marginTop: space.m,
    paddingHorizontal: space.xs,
  },
  name: { flexShrink: 1, fontSize: fontSize.subtitle, fontWeight: fontWeight.bold },
  count: { marginLeft: space.s, fontSize: fontSize.small, color: palette.textHind },
  tiles: { flexDirection: 'row', gap: space.s, marginBottom: space.s },
  cell: { flex: 1 },
}));

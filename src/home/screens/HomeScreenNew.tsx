import { FlashList } from '@shopify/flash-list';
import { useEffect } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { TextView } from '../../components/TextView';
import { ItemDevice } from '../../components/tiles/ItemDevice';
import { fetchListRoom } from '../../device/loading';
import { areSameRows, columns, type HomeRow, homeRows } from '../rows';

export function HomeScreenNew() {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const insets = useSafeAreaInsets();
  const rows = useAppSelector(homeRows, areSameRows);
  useEffect(() => {
    dispatch(fetchListRoom('home'));
  }, [dispatch]);
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <FlashList
        data={rows}
        renderItem={renderRow}
        keyExtractor={(row) => row.key}
        getItemType={(row) => ('room' in row ? 'room' : 'tiles')}
        contentContainerStyle={styles.content}
      />
    </View>
  );
}

const renderRow = ({ item }: { item: HomeRow }) => <Row row={item} />;

function Row({ row }: { row: HomeRow }) {
  const styles = useStyles();
  if ('room' in row) return <TextView text={row.room.name} role="heading" style={styles.room} />;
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
  screen: { flex: 1, backgroundColor: palette.background },
  content: { paddingHorizontal: space.m, paddingBottom: space.xl },
  room: {
    marginTop: space.l,
    marginBottom: space.s,
    marginHorizontal: space.xs,
    fontSize: fontSize.subtitle,
    fontWeight: fontWeight.bold,
  },
  tiles: { flexDirection: 'row', gap: space.s, marginBottom: space.s },
  cell: { flex: 1 },
}));

import type { ReactNode } from 'react';
import {
  FlatList,
  type FlatListProps,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { TOUCH } from '../../app/theme/tokens';
import { useStanding } from '../useParts';

interface GridViewProps<T> extends Omit<FlatListProps<T>, 'data' | 'renderItem'> {
  data?: readonly T[] | null;
  renderItemView: (cell: { item: T; index: number }) => ReactNode;
  /** of every cell */
  itemContainStyle?: StyleProp<ViewStyle>;
  /** points that every cell is high at least: tells how many can be in sight */
  lowestCell?: number;
}

const FILLER = { type: 'GRID_VIEW_TYPE_ADD_ITEM' };

/** Fills the last row with empty cells, so that every cell is as wide as its column. */
export function gridCells<T>(data: readonly T[], columns = 1): (T | typeof FILLER)[] {
  const over = data.length % columns;
  return over ? [...data, ...new Array(columns - over).fill(FILLER)] : [...data];
}

/**
 * A grid for short lists: all its cells are there, first those in sight. With `scrollEnabled` false it stands on a page that
 * scrolls as a whole.
 */
export function GridView<T>(props: GridViewProps<T>) {
  const {
    data,
    renderItemView,
    itemContainStyle,
    numColumns = 1,
    lowestCell = TOUCH,
    ...rest
  } = props;
  const inSight = Math.ceil(useWindowDimensions().height / lowestCell) * numColumns;
  const isStanding = useStanding();
  const cells = gridCells((isStanding ? data : data?.slice(0, inSight)) ?? [], numColumns);
  // The list goes through its cells more often than they change: each time it finds the same ones.
  const drawn = cells.map((item, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place in the grid
    <View key={index} style={[styles.cell, itemContainStyle]}>
      {item === FILLER ? null : renderItemView({ item: item as T, index })}
    </View>
  ));
  // A list that cannot scroll would hold the page around it fast in browsers, wherever a finger touches it.
  if (rest.scrollEnabled === false)
    return (
      <View style={rest.style}>
        {cells.map((_, at) =>
          at % numColumns ? null : (
            <View key={Math.floor(at / numColumns)} style={styles.row}>
              {drawn.slice(at, at + numColumns)}
            </View>
          ),
        )}
      </View>
    );
  return (
    <FlatList<T | typeof FILLER>
      {...(rest as Partial<FlatListProps<T | typeof FILLER>>)}
      key={numColumns}
      numColumns={numColumns}
      data={cells}
      initialNumToRender={cells.length || 100}
      keyExtractor={(_, index) => String(index)}
      renderItem={({ index }) => drawn[index] ?? null}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  cell: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 2 },
});

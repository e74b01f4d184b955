import type { ReactNode } from 'react';
import { FlatList, type FlatListProps, type StyleProp, View, type ViewStyle } from 'react-native';

interface GridViewProps<T> extends Omit<FlatListProps<T>, 'data' | 'renderItem'> {
  data?: readonly T[] | null;
  renderItemView: (cell: { item: T; index: number }) => ReactNode;
  /** of every cell */
  itemContainStyle?: StyleProp<ViewStyle>;
}

const FILLER = { type: 'GRID_VIEW_TYPE_ADD_ITEM' };

/** Fills the last row with empty cells, so that every cell is as wide as its column. */
export function gridCells<T>(data: readonly T[], columns = 1): (T | typeof FILLER)[] {
  const over = data.length % columns;
  return over ? [...data, ...new Array(columns - over).fill(FILLER)] : [...data];
}

/** A grid for short lists: all its cells are drawn at once. */
export function GridView<T>(props: GridViewProps<T>) {
  const { data, renderItemView, itemContainStyle, numColumns, ...rest } = props;
  const cells = gridCells(data ?? [], numColumns);
  return (
    <FlatList<T | typeof FILLER>
      {...(rest as Partial<FlatListProps<T | typeof FILLER>>)}
      key={numColumns}
      numColumns={numColumns}
      data={cells}
      initialNumToRender={cells.length || 100}
      keyExtractor={(_, index) => String(index)}
      renderItem={({ item, index }) => (
        <View
          style={[
            { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 2 },
            itemContainStyle,
          ]}
        >
          {item === FILLER ? null : renderItemView({ item: item as T, index })}
        </View>
      )}
    />
  );
}

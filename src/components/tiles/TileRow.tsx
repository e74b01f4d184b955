import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { Id } from '../../app/records';
import { space } from '../../app/theme/tokens';

/** How many tiles stand side by side. */
export const columns = () => (isIpadOrTablet() ? 4 : 2);

export const inRows = <Item,>(items: readonly Item[]): Item[][] =>
  Array.from({ length: Math.ceil(items.length / columns()) }, (_, row) =>
    items.slice(row * columns(), (row + 1) * columns()),
  );

interface TileRowProps<Item> {
  items: readonly Item[];
  children: (item: Item, column: number) => ReactNode;
}

/** A row of tiles, each as wide as its column also where the row is not full. */
export const TileRow = <Item extends { id: Id }>({ items, children }: TileRowProps<Item>) => (
  <View style={styles.row}>
    {Array.from({ length: columns() }, (_, column) => {
      const item = items[column];
      return (
        <View key={item?.id ?? column} style={styles.cell}>
          {item ? children(item, column) : null}
        </View>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s, marginBottom: space.s },
  cell: { flex: 1 },
});

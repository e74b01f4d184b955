import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { space } from '../../app/theme/tokens';

/** How many tiles stand side by side. */
export const columns = () => (isIpadOrTablet() ? 4 : 2);

/** The place of a tile in a long list with columns: half of the gap to the next tile is on each side. */
export const TileCell = ({ children }: { children: ReactNode }) => (
  <View style={styles.cell}>{children}</View>
);

const styles = StyleSheet.create({
  cell: { paddingHorizontal: space.xs, paddingBottom: space.s },
});

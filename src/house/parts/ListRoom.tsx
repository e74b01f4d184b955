import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { RoomRecord } from '../../app/records';
import { space, TOUCH } from '../../app/theme/tokens';
import { PullToRefresh } from '../../components/fetched/PullToRefresh';
import { GridView } from '../../components/lists/GridView';
import { getListRoomWithoutHideRoom } from '../rooms';
import { ItemRoom } from './ItemRoom';

interface ListRoomProps {
  rooms: readonly RoomRecord[];
  isRefreshing: boolean;
  onRefresh: () => void;
  /** shown in place of the cards when there are none */
  empty: ReactElement;
}

/** The cards of all rooms that are not hidden. */
export function ListRoom({ rooms, isRefreshing, onRefresh, empty }: ListRoomProps) {
  return (
    <GridView
      data={getListRoomWithoutHideRoom(rooms)}
      numColumns={isIpadOrTablet() ? 4 : 2}
      renderItemView={({ item, index }) => <ItemRoom room={item} index={index} />}
      itemContainStyle={styles.cell}
      lowestCell={2 * TOUCH}
      contentContainerStyle={styles.list}
      ListEmptyComponent={empty}
      refreshControl={<PullToRefresh refreshing={isRefreshing} onRefresh={onRefresh} />}
    />
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: space.s, paddingBottom: space.xxl },
  cell: { padding: space.s },
});
